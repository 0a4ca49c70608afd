namespace Kelvo.Content;

/// <summary>Writes the colour lookup volumes with which status effects recolour a unit and death recolours the screen.</summary>
internal static class ColorVolumes
{
    private const string DeathKey = "models/heroes/statuseffects/colorwarp_death_colorwarp3d_z000_tga_bc3fac69";
    private const int Side = 16;

    private static readonly Vector3 DeathTint = new(0.74f, 0.82f, 0.96f);
    private static readonly Vector3 Luminance = new(0.2126f, 0.7152f, 0.0722f);

    public static string TintKey(string color) => "status/tint_" + color.TrimStart('#');

    public static void Write(ContentContext context, IEnumerable<string> tints)
    {
        Write(context, DeathKey, grey => DeathTint * (0.08f + 1.2f * grey));
        foreach (string tint in tints)
        {
            var color = new Vector3([.. Values.Color(tint).Items.Select(channel => channel.AsFloat())]) / 255;
            Write(context, TintKey(tint), grey => color * (0.35f + 1.3f * grey));
        }
    }

    private static void Write(ContentContext context, string key, Func<float, Vector3> colorOfGrey)
    {
        List<byte> bytes = [.. Enumerable.Repeat(BitConverter.GetBytes(Side), 3).SelectMany(size => size)];
        for (int i = 0; i < Side * Side * Side; i++)
        {
            var source = new Vector3(i % Side, i / Side % Side, i / Side / Side) / (Side - 1);
            var color = Vector3.Min(colorOfGrey(Vector3.Dot(source, Luminance)), Vector3.One) * 255;
            bytes.AddRange((byte)color.X, (byte)color.Y, (byte)color.Z, byte.MaxValue);
        }
        context.Write($"{EffectTextures.Folder}{key}_vol.bin", [.. bytes]);
    }
}
