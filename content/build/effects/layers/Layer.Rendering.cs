namespace Kelvo.Content;

// How a layer is drawn.
internal sealed partial class Layer
{
    // Within an effect, layers sort by their depth bias and then by their order; marks on the ground go under all effects.
    private const float GroundSortBias = 6000;
    private const float OnTopSortBias = -6000;

    private const float WholeScreen = 100;

    // So long that a ribbon of the atlas stays on one row of its cell.
    private const float EndlessTexture = 1e7f;

    private void AddRenderer()
    {
        Definition.Set("m_nSortOverridePositionCP", 0).Set("m_bShouldSort", false);
        var how = Find(">");
        switch (how?.Next())
        {
            case null:
                break;
            case "sprite":
                AddSprites(how);
                break;
            case "rope":
                AddRope(how);
                break;
            case "trail":
                AddTrail(how);
                break;
            case "text":
                AddText();
                break;
            case "cable":
                Add("m_Renderers", "C_OP_RenderCables", [("m_hMaterial", EffectTextures.CableMaterial)])
                    .Set("m_flTextureRepeatsPerSegment", Amount.Number(how.Option("twists", "1")));
                break;
            case "model":
                AddModel(how);
                break;
            case "border":
                Definition.Set("m_bScreenSpaceEffect", true).Set("m_flConstantRadius", WholeScreen);
                Quads("RenderSprites", EffectTextures.Border);
                break;
            case "light":
                Add("m_Renderers", "C_OP_RenderDeferredLight", []);
                break;
            case "shake":
                Add("m_Renderers", "C_OP_RenderScreenShake", []);
                break;
            case var other:
                throw new FormatException($"\"{other}\" is no renderer.");
        }
    }

    private Json Quads(string renderer, string texture, bool flat = false)
    {
        bool onGround = flat && groundHeight is not null;
        float bias = Amount.FixedLength(Find("bias")?.Next() ?? (onGround ? "22" : "6"));
        Definition.Set("m_flDepthSortBias", onGround ? GroundSortBias : -bias);
        return Add("m_Renderers", "C_OP_" + renderer, [
            ("m_vecTexturesInput", Json.NewArray(Nodes.Of(("m_hTexture", EffectTextures.PathOf(texture))))),
            ("m_flOverbrightFactor", Amount.Number(Find("bright")?.Next() ?? "1.45")),
            ("m_flAlphaScale", Amount.Parse(Find("opacity")?.Next() ?? "1")),
            ("m_flDepthBias", bias), ("m_bGammaCorrectVertexColors", false),
            ("m_bDisableZBuffering", Find("over") is not null)]);
    }

    private void PickShapes(IReadOnlyList<string> sheet)
    {
        int[] cells = [.. shapes.Split('/').Select(shape => sheet.ToList().IndexOf(shape))];
        if (cells.Contains(-1))
            throw new FormatException($"Not all of \"{shapes}\" are shapes.");

        Definition.Set("m_nConstantSequenceNumber", cells[0]);
        if (cells.Length > 1)
            Initializer("RandomSequence", ("m_WeightedList", Json.NewArray(cells.Select(cell => Nodes.Of(("m_nSequence", cell))))));
    }

    private void AddSprites(Clause how)
    {
        PickShapes(AtlasShapes.Names);
        bool flat = how.Flag("flat");
        bool facingOut = how.Flag("outward");
        bool upright = how.Flag("upright");
        if (facingOut)
        {
            Operator("RemapDirectionToCPToVector", ("m_nCP", cp), ("m_bNormalize", true));
            Operator("SetVec", ("m_nOutputField", (int)ParticleField.Normal),
                ("m_InputValue", Nodes.Vector(1, 1, 0)), ("m_nSetMethod", ScaleCurrent));
        }

        Definition.Set("m_bShouldSort", facingOut || upright);
        string orientation = (facingOut, flat, upright) switch
        {
            (true, _, _) => "ALIGN_TO_PARTICLE_NORMAL",
            (_, true, _) => "WORLD_Z_ALIGNED",
            (_, _, true) => "SCREEN_Z_ALIGNED",
            _ => "SCREEN_ALIGNED",
        };
        Quads("RenderSprites", EffectTextures.Atlas, flat).Set("m_nOrientationType", "PARTICLE_ORIENTATION_" + orientation);
    }

    private void AddTrail(Clause how)
    {
        PickShapes(AtlasShapes.Names);
        var (shortest, longest) = Values.Range(how.Next(), Amount.FixedLength);
        Quads("RenderTrails", EffectTextures.Atlas)
            .Set("m_flMinLength", shortest).Set("m_flMaxLength", longest).Set("m_flLengthScale", 3)
            .Set("m_flConstrainRadiusToLengthRatio", 0);
    }

    private void AddRope(Clause how)
    {
        bool flat = how.Flag("flat");
        bool patterned = AtlasShapes.Strips.ContainsKey(shapes);
        if (!patterned && shapes != AtlasShapes.Names[0])
            throw new FormatException($"A rope is made of {AtlasShapes.Names[0]}, {string.Join(" or ", AtlasShapes.Strips.Keys)}.");

        Quads("RenderRopes", patterned ? EffectTextures.StripKey(shapes) : EffectTextures.Atlas, flat)
            .Set("m_nOrientationType", flat ? "PARTICLE_ORIENTATION_ALIGN_TO_PARTICLE_NORMAL" : "PARTICLE_ORIENTATION_SCREEN_ALIGNED")
            .Set("m_bClosedLoop", how.Flag("closed"))
            .Set("m_nMinTesselation", flat && groundHeight is not null ? 0 : 1)
            .Set("m_nMaxTesselation", 3)
            .Set("m_flTextureVWorldSize", patterned ? Amount.FixedLength(how.Option("every", "200")) : EndlessTexture)
            .Set("m_flTextureVOffset", 0.5);
    }

    /// <summary>The shape names a prop of the world, and the radius is its scale. It turns on the spot, or tumbles.</summary>
    private void AddModel(Clause how) => Add("m_Renderers", "C_OP_RenderModels", [
        ("m_ModelList", Json.NewArray(Nodes.Of(("m_model", $"models/world/{shapes}.qmdl")))),
        (how.Flag("tumbling") ? "m_bIgnoreNormal" : "m_bOrientZ", true)]);

    /// <summary>A word of the lettering, or "digits": the number in control point 1.</summary>
    private void AddText()
    {
        if (shapes == "digits")
        {
            Initializer("SequenceFromCP", ("m_vecOffset", Nodes.Vector(Lettering.DigitAdvance, 0, 0)), ("m_bRadiusScale", true));
        }
        else
        {
            PickShapes(Lettering.Sequences);
        }

        Quads("RenderSprites", EffectTextures.Letters).Set("m_bDisableZBuffering", true);
        Definition.Set("m_flDepthSortBias", OnTopSortBias);
    }
}
