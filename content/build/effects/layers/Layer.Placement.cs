namespace Kelvo.Content;

// Where a layer's particles are born, and how they move.
internal sealed partial class Layer
{
    private const float GroundReach = 2000;

    // More than any projectile's speed in any frame, so that only the speed limit counts.
    private const float HomingPull = 1e8f;
    private const int ArcSteps = 6;

    private Json? groundHeight;
    private bool hasVelocity;

    /// <summary>The name of the snapshot that the particles are born on.</summary>
    public string? Snapshot { get; private set; }

    private void AddPlacement()
    {
        if (Find("aim") is { } aim)
        {
            var (from, to) = Values.Pair(aim.Next(), Values.Cp);
            Add("m_PreEmissionOperators", "C_OP_SetCPOrientationToPointAtCP",
                [("m_nOutputCP", from), ("m_nInputCP", to), ("m_b2DOrientation", true)]);
        }

        if (Find("ring") is { } ring)
        {
            PlaceOnRing(ring);
        }
        else if (Find("row") is { } row)
        {
            PlaceInRow(row);
        }
        else if (Find("path") is { } path)
        {
            PlaceOnPath(path);
        }
        else if (Find("on") is { } body)
        {
            PlaceOnBody(body.Next());
        }
        else
        {
            PlaceInSphere(Find("sphere") ?? Clause.Parse("sphere 0"));
        }

        foreach (var offset in FindAll("offset"))
        {
            var (min, max) = Values.Range(offset.Next(), Values.VectorInput);
            Initializer("PositionOffset", ("m_OffsetMin", min), ("m_OffsetMax", max), ("m_bLocalCoords", local));
        }

        if (Find("ground") is { } ground)
        {
            groundHeight = Amount.Length(ground.Next());
            Initializer("PositionPlaceOnGround", ("m_flOffset", groundHeight), ("m_flMaxTraceLength", GroundReach));
        }
    }

    private (Amount Min, Amount Max) Speed(Clause clause)
    {
        hasVelocity |= clause.Left.Contains("speed");
        return Values.Range(clause.Option("speed", "0"), Amount.Length);
    }

    private void PlaceOnRing(Clause ring)
    {
        var (slowest, fastest) = Speed(ring);
        Initializer(
            "RingWave", ("m_TransformInput", Nodes.Frame(cp, local)), ("m_flInitialSpeedMin", slowest), ("m_flInitialSpeedMax", fastest),
            ("m_flThickness", Amount.Length(ring.Option("wide", "0"))), ("m_flParticlesPerOrbit", Amount.Parse(ring.Option("even", "-1"))),
            ("m_flYaw", Amount.Parse(ring.Option("yaw", "0"))), ("m_flInitialRadius", Amount.Length(ring.Next())));
    }

    private void PlaceInSphere(Clause sphere)
    {
        var (slowest, fastest) = Speed(sphere);
        var bias = Nodes.Vector(1, 1, sphere.Flag("flat") ? 0 : 1);
        var folded = Nodes.Vector(0, 0, sphere.Flag("up") ? 1 : 0);
        var (inner, outer) = Values.Range(sphere.Next(), Amount.Length);
        Initializer(
            "CreateWithinSphere", ("m_TransformInput", Nodes.Frame(cp, false)), ("m_fRadiusMin", inner), ("m_fRadiusMax", outer),
            ("m_fSpeedMin", slowest), ("m_fSpeedMax", fastest), ("m_vecDistanceBias", bias), ("m_vecDistanceBiasAbs", folded));
    }

    /// <summary>Anywhere on the unit's "body", or at the points of a snapshot.</summary>
    private void PlaceOnBody(string where)
    {
        if (where == "body")
        {
            Initializer("CreateOnModel", ("m_nControlPointNumber", cp));
        }
        else
        {
            Snapshot = where;
            Definition.Set("m_hSnapshot", where).Set("m_nSnapshotControlPoint", cp);
            Initializer("InitSkinnedPositionFromCPSnapshot", ("m_nControlPointNumber", cp), ("m_nSnapshotControlPointNumber", cp));
        }

        Operator("LockToBone", ("m_nControlPointNumber", cp));
    }

    private void PlaceOnPath(Clause path)
    {
        var (start, end) = Values.Pair(path.Next(), Values.Cp);
        var middle = Nodes.Vector(0, 0, 2 * Amount.FixedLength(path.Option("arc", "0")));
        PlaceEvenly(("m_nStartControlPointNumber", start), ("m_nEndControlPointNumber", end), ("m_vMidPointOffset", middle));
    }

    /// <summary>The format wants fixed ends, so a row that a control point sizes is laid out one unit large and then scaled.</summary>
    private void PlaceInRow(Clause row)
    {
        var (from, to) = Values.Pair(row.Next(), Values.Lengths);
        var size = Array.Find([.. from, .. to], part => !part.IsConstant);
        PlaceEvenly(("m_nStartControlPointNumber", cp), ("m_nEndControlPointNumber", cp),
            ("m_vStartPointOffset", RowEnd(from, size)), ("m_vEndOffset", RowEnd(to, size)));
        if (!size.IsConstant)
        {
            Initializer("PositionWarp",
                ("m_nControlPointNumber", cp), ("m_nScaleControlPointNumber", size.Cp), ("m_nRadiusComponent", size.Axis));
        }
    }

    private static Json RowEnd(Amount[] end, Amount size)
    {
        if (size.IsConstant)
            return Nodes.Vector(end[0].Constant, end[1].Constant, end[2].Constant);

        return end.All(part => part.Constant == 0 && (part.IsConstant || (part.Cp, part.Axis) == (size.Cp, size.Axis)))
            ? Nodes.Vector(end[0].Factor, end[1].Factor, end[2].Factor)
            : throw new FormatException("The ends of a row must be fixed, or all multiples of one coordinate.");
    }

    private void PlaceEvenly(params (string Key, Json Value)[] line) => Initializer(
        "CreateSequentialPathV2", ("m_flNumToAssign", Definition["m_nMaxParticles"]!), ("m_PathParams", Nodes.Of(line)));

    private void AddMotion()
    {
        int operatorsBefore = Definition["m_Operators"]?.Count ?? 0;
        if (Find("lock") is not null)
            Operator("PositionLock", ("m_TransformInput", Nodes.Frame(cp, local)), ("m_bLockRot", local));

        AddVelocity();
        AddFlight();
        if (Find("around") is { } around)
            Operator("MovementRotateParticleAroundAxis", ("m_flRotRate", Amount.Parse(around.Next())), ("m_TransformInput", cp));

        if ((Find("fly") ?? Find("span")) is { } way)
            Stretch(way);

        if (groundHeight is not null && Definition["m_Operators"]?.Count > operatorsBefore)
            Operator("MovementPlaceOnGround", ("m_flOffset", groundHeight));

        if (Find("bob") is { } bob)
        {
            float height = Amount.FixedLength(bob.Next());
            float perSecond = Amount.Number(bob.Next());
            float speed = 8 * height * perSecond;
            SetPosition(Nodes.Components(0, 0, Nodes.Swing(speed, -speed, perSecond)), "PARTICLE_SET_RAMP_CURRENT_VALUE");
        }

        if (IsRoot)
            Operator("SetControlPointsToParticle", ("m_nFirstControlPoint", Values.RootCp));
    }

    private void AddVelocity()
    {
        foreach (var velocity in FindAll("velocity"))
        {
            hasVelocity = true;
            string value = velocity.Next();
            if (value.StartsWith("cp"))
            {
                Initializer("VelocityFromCP", ("m_velocityInput", Nodes.CpValue(Values.Cp(value))));
                continue;
            }

            var (min, max) = Values.Range(value, Values.VectorInput);
            Initializer(
                "VelocityRandom", ("m_nControlPointNumber", local ? 0 : -1),
                ("m_LocalCoordinateSystemSpeedMin", min), ("m_LocalCoordinateSystemSpeedMax", max));
        }
    }

    private void AddFlight()
    {
        if (Find("homing") is { } homing)
        {
            Attract(Values.Cp(homing.Next()), HomingPull);
            Operator("BasicMovement", ("m_fDrag", 1));
            Operator("MaxVelocity", ("m_flMaxVelocity", Amount.Length(homing.Next())));
            return;
        }

        if (Find("attract") is { } attract)
        {
            hasVelocity = true;
            Attract(Values.Cp(attract.Next()), Amount.Length(attract.Next()));
        }

        float gravity = Amount.FixedLength(Find("gravity")?.Next() ?? "0");
        if (hasVelocity || gravity != 0)
            Operator("BasicMovement", ("m_Gravity", Nodes.Vector(0, 0, -gravity)), ("m_fDrag", Amount.Parse(Find("drag")?.Next() ?? "0")));

        if (Find("bounce") is not null)
        {
            Add("m_Constraints", "C_OP_WorldTraceConstraint",
                [("m_flSlideAmount", 0.4), ("m_flBounceAmount", 0.25), ("m_flRadiusScale", 0)]);
        }
    }

    private void Attract(int target, Json force) => Add(
        "m_ForceGenerators", "C_OP_AttractToControlPoint",
        [("m_nControlPointNumber", target), ("m_fForceAmount", force), ("m_fFalloffPower", 0)]);

    /// <summary>
    /// Keeps particles on the line between two control points: by their age when they fly, by their number when they span it.
    /// </summary>
    private void Stretch(Clause way)
    {
        string source = way.Keyword == "fly" ? "PF_TYPE_PARTICLE_AGE_NORMALIZED" : "PF_TYPE_PARTICLE_NUMBER_NORMALIZED";
        float arc = Amount.FixedLength(way.Option("arc", "0"));
        float lift = Amount.FixedLength(way.Option("lift", "0"));
        var (from, to) = Values.Pair(way.Next(), Values.Cp);
        SetPosition(Nodes.CpValue(from), "PARTICLE_SET_REPLACE_VALUE");
        SetPosition(Nodes.CpValue(to), "PARTICLE_SET_REPLACE_VALUE").Set("m_Lerp", Nodes.Of(("m_nType", source)));
        if (arc != 0 || lift != 0)
        {
            var heights = Enumerable.Range(0, ArcSteps + 1).Select(i => (float)i / ArcSteps)
                .Select(t => new Vector2(t, lift + 4 * arc * t * (1 - t)));
            SetPosition(Nodes.Components(0, 0, Nodes.Curve(source, heights)), "PARTICLE_SET_ADD_TO_CURRENT_VALUE");
        }
    }

    private Json SetPosition(Json value, string method) =>
        Operator("SetVec", ("m_nOutputField", (int)ParticleField.Position), ("m_InputValue", value), ("m_nSetMethod", method));
}
