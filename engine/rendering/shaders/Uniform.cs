/*
 * Sends shader values to OpenGL for one input of a program. Create picks a subclass by the input's
 * type and length, and callers then hand each value to Set. Vectors are compared by content and
 * arrays by stamp, so an unchanged value costs no call, while samplers keep one texture unit and
 * bind a texture on each Set. Uniform calls write to the program in use, so it must be current
 * whenever a value is sent.
 */
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Kelvo.Engine;

/// <summary>One input of a compiled program. It remembers what it holds and passes on only changes.</summary>
internal abstract class Uniform(PropertyId id)
{
    public PropertyId Id { get; } = id;

    public static Uniform Create(string name, int location, UniformType type, int length, ref int nextTextureUnit)
    {
        switch (type)
        {
            case UniformType.Sampler2D or UniformType.Sampler3D or UniformType.SamplerCube or UniformType.Sampler2DShadow:
                // The sampler's unit is written once, here; Set later changes only what is bound
                // to that unit. Counting up from 0, two samplers get units 0 and 1.
                Gpu.Api.Uniform1(location, nextTextureUnit);
                return new SamplerUniform(name, nextTextureUnit++, type);
            case UniformType.FloatMat4:
                // Lengths are counted in vec4s: a mat4[3] holds 12 of them, and Set sends 12 / 4 =
                // 3 matrices.
                return new ArrayUniform(name, location, length * 4, asMatrices: true);
            case UniformType.FloatVec4 when length > 1:
                return new ArrayUniform(name, location, length, asMatrices: false);
            // A single vec4 fails the guard above and lands here; a float[4] fails both and
            // throws.
            case UniformType.Float or UniformType.FloatVec2 or UniformType.FloatVec3 or UniformType.FloatVec4 or UniformType.Int
                when length == 1:
                return new VectorUniform(name, location, type);
            default:
                throw new NotSupportedException($"The uniform {name} is a {type}[{length}]; arrays must be of vec4 or mat4.");
        }
    }

    public abstract void Set(in ShaderValue value);

    private sealed class VectorUniform(PropertyId id, int location, UniformType type) : Uniform(id)
    {
        /// <summary>
        /// Zero is also what linking gives a uniform without an initializer, so a first value of
        /// zero needs no call.
        /// </summary>
        private Vector4 held;

        public override void Set(in ShaderValue value)
        {
            if (held == value.Vector)
                return;

            held = value.Vector;
            switch (type)
            {
                case UniformType.Float:
                    Gpu.Api.Uniform1(location, held.X);
                    break;
                case UniformType.FloatVec2:
                    Gpu.Api.Uniform2(location, held.X, held.Y);
                    break;
                case UniformType.FloatVec3:
                    Gpu.Api.Uniform3(location, held.X, held.Y, held.Z);
                    break;
                case UniformType.FloatVec4:
                    Gpu.Api.Uniform4(location, held);
                    break;
                default:
                    Gpu.Api.Uniform1(location, (int)held.X);
                    break;
            }
        }
    }

    private sealed class ArrayUniform(PropertyId id, int location, int length, bool asMatrices) : Uniform(id)
    {
        private readonly Vector4[] held = new Vector4[length];

        private long heldStamp;

        public override void Set(in ShaderValue value)
        {
            // The stamp stands for the content: elements changed under the same stamp would not be
            // sent.
            if (heldStamp == value.Stamp)
                return;

            heldStamp = value.Stamp;
            // Clearing first zeroes what a shorter value leaves over: 3 elements in a length of 8
            // are followed by 5 zero vectors. A longer value is cut off.
            Array.Clear(held);
            value.Elements[..Math.Min(value.Count, held.Length)].CopyTo(held);
            ReadOnlySpan<float> floats = MemoryMarshal.Cast<Vector4, float>(held.AsSpan());
            if (asMatrices)
            {
                Gpu.Api.UniformMatrix4(location, (uint)held.Length / 4, false, floats);
            }
            else
            {
                Gpu.Api.Uniform4(location, (uint)held.Length, floats);
            }
        }
    }

    private sealed class SamplerUniform(PropertyId id, int unit, UniformType type) : Uniform(id)
    {
        private static readonly Texture WhiteVolume = Filled(new Texture3D(1, 1, 1));
        private static readonly Texture WhiteCube = Filled(new CubeMap(1));
        /// <summary>
        /// Its texel 65535 reads as depth 1, which passes OpenGL's default less-or-equal
        /// comparison, so nothing lies in shadow.
        /// </summary>
        private static readonly Texture NoShadow = Filled(new Texture(1, 1, TextureFormat.Depth16));

        private readonly Texture fallback = type switch
        {
            UniformType.Sampler3D => WhiteVolume,
            UniformType.SamplerCube => WhiteCube,
            UniformType.Sampler2DShadow => NoShadow,
            _ => Texture.White,
        };

        public override void Set(in ShaderValue value) => (value.Texture ?? fallback).Bind(unit);

        private static Texture Filled(Texture texture)
        {
            texture.SetPixels<byte>(Enumerable.Repeat(byte.MaxValue, texture.Pixels.Length).ToArray());
            return texture;
        }
    }
}
