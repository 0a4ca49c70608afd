/*
 * Turns the text of a figure into a skeleton, parts, moves and portrait settings in one pass, all
 * within the constructor. Every line goes through Read, which treats it as a track, a part or a
 * keyword line and hands keyword lines to ReadBody, ReadLook and ReadMotion in turn. Line order
 * matters: the current piece, split, recolors and open move act on the lines below them, and a
 * bone or move has to be declared above the line that looks it up. A malformed line ends the
 * reading with an exception.
 */
namespace Kelvo.Engine;

/// <summary>A named place on a bone, as an offset from its joint in figure space.</summary>
public sealed record FigureAttachment(string Bone, Vector3 Offset);

/// <summary>A figure file, read. The README beside the figures describes the format.</summary>
public sealed class FigureRecipe
{
    public const string BodyPiece = "body";

    private readonly Dictionary<string, Move> moves = [];
    /// <summary>
    /// Holds move names, not moves, so when a later move line reuses a name, activities already
    /// bound to it get the new move.
    /// </summary>
    private readonly Dictionary<string, string> moveByActivity = [];
    private readonly Dictionary<string, FigureAttachment> attachments = [];
    /// <summary>
    /// Kept in file order, because one replacement can produce the text that the next one looks
    /// for.
    /// </summary>
    private readonly List<(string From, string To)> recolors = [];
    private readonly HashSet<string> unusedRecolors = [];
    private readonly List<string> aliases = [];

    /// <summary>
    /// The move that track, add and cue lines write to. It stays open across body and look lines
    /// until the next move or amend.
    /// </summary>
    private Move? openMove;
    private string piece = BodyPiece;
    private (Color, Color)? split;

    /// <exception cref="LineFormatException">A line is malformed.</exception>
    public FigureRecipe(string text)
    {
        // Everything from the first "//" is dropped, so "scale 2 // big" is read as "scale 2".
        int lineCount = TextLines.Read(text, line => Read(line.Split("//")[0].Trim()));
        if (Parts.Count == 0)
            throw new LineFormatException(lineCount, "The figure has no parts.");
        // Can only be judged after the last line, since any later part could still have used the
        // colour.
        if (unusedRecolors.Count > 0)
            throw new LineFormatException(lineCount, $"No part has the colour that is replaced: {string.Join(", ", unusedRecolors)}.");
    }

    public Skeleton Skeleton { get; } = new();

    public float Height { get; private set; } = 1;

    public float Scale { get; private set; } = 1;

    /// <summary>Metres above the ground.</summary>
    public float Hover { get; private set; }

    /// <summary>The sRGB colour behind its portrait.</summary>
    public Color Felt { get; private set; } = Color.Hex(0x5A5E68);

    /// <summary>
    /// What a portrait shows: a point in figure space and the metres from the lower to the upper edge. Null for the whole figure.
    /// </summary>
    public (Vector3 Center, float Size)? Portrait { get; private set; }

    public IReadOnlyDictionary<string, FigureAttachment> Attachments => attachments;

    /// <summary>Further model names that mean this figure.</summary>
    public IReadOnlyList<string> Aliases => aliases;

    /// <summary>Each activity as the file writes it, such as "RUN" or "RUN+web", and its movement.</summary>
    public IEnumerable<(string Activity, Move Move)> Activities => moveByActivity.Select(pair => (pair.Key, moves[pair.Value]));

    /// <summary>
    /// A move bound to several activities comes once, and one that no play line names is left out,
    /// though add lines can still copy its tracks.
    /// </summary>
    internal IEnumerable<Move> Moves => moveByActivity.Values.Distinct().Select(name => moves[name]);

    internal List<FigurePart> Parts { get; } = [];

    /// <summary>The bones that a movement has tracks for.</summary>
    public IEnumerable<string> BonesMovedBy(Move move) =>
        Skeleton.Bones.Where(bone => move.BoneNames.Any(name => Skeleton.Names(name, bone))).Select(bone => bone.Name);

    /// <summary>
    /// Drops the keyword and cuts the rest at semicolons: "rest a 1; b 2" gives the entries [a, 1]
    /// and [b, 2].
    /// </summary>
    private static string[][] Entries(string[] words) => Array.ConvertAll(string.Join(' ', words[1..]).Split(';'), Words.Split);

    /// <summary>
    /// NaN fails the comparison too and is rejected.
    /// </summary>
    private static float Positive(float size) => size > 0 ? size : throw new FormatException($"A size must be above 0, not {size}.");

    private static float Phase(float phase) =>
        phase is >= 0 and <= 1 ? phase : throw new FormatException("A cue lies at a phase from 0 to 1.");

    private void Read(string line)
    {
        string[] words = Words.Split(line);
        // Tracks are tested first because keyed tracks also contain '|' and would otherwise be
        // taken for parts. A line left empty by comment stripping passes all the branches and does
        // nothing.
        if (words is [[.., ':'], ..] or [_, "~", ..])
        {
            (openMove ?? throw new FormatException("A track belongs under a move line.")).AddTrack(line);
        }
        else if (line.Contains('|'))
        {
            // Piece and split are stamped on the parts here, so later piece or split lines leave
            // these parts as they are.
            Parts.AddRange(FigurePart.Parse(Recolored(line), Skeleton).Select(part => part with { Piece = piece, Split = split }));
        }
        else if (words.Length > 0 && !ReadBody(words) && !ReadLook(words) && !ReadMotion(words))
        {
            throw new FormatException($"Unknown line \"{words[0]}\".");
        }
    }

    private string Recolored(string part)
    {
        // Replacements chain: with "recolor a b" above "recolor b c", an "a" ends up as "c", and
        // both count as used.
        foreach (var (from, to) in recolors)
        {
            if (!part.Contains(from))
                continue;

            part = part.Replace(from, to);
            unusedRecolors.Remove(from);
        }

        return part;
    }

    /// <summary>
    /// False means that no pattern fits, which includes a known keyword with the wrong number of
    /// words; "scale" alone thus ends as an unknown line.
    /// </summary>
    private bool ReadBody(string[] words)
    {
        switch (words)
        {
            case ["biped", var list]:
                // The order is height, hip, neck, shoulder, half hip width, arm. A second biped
                // line fails, as its bones exist already.
                float[] sizes = Words.Exactly(6, Words.Numbers(list));
                Height = Positive(sizes[0]);
                Skeleton.AddBiped(sizes[1], sizes[2], sizes[3], sizes[4], sizes[5]);
                return true;
            case ["height", var height]:
                Height = Positive(float.Parse(height));
                return true;
            case ["scale", var scale]:
                Scale = Positive(float.Parse(scale));
                return true;
            case ["hover", var hover]:
                Hover = float.Parse(hover);
                return true;
            case ["bones", ..]:
                Array.ForEach(Entries(words), AddBone);
                return true;
            case ["rest", ..]:
                Array.ForEach(Entries(words), SetRest);
                return true;
            case ["attach", var name, var bone, var offset]:
                // IndexOf wants the full name with its side and throws if the bone is not declared
                // yet.
                attachments[name] = new FigureAttachment(Skeleton.Bones[Skeleton.IndexOf(bone)].Name, Words.Vector(offset));
                return true;
            default:
                return false;
        }
    }

    private bool ReadLook(string[] words)
    {
        switch (words)
        {
            case ["piece", var name]:
                piece = name;
                return true;
            case ["recolor", var from, _, ..]:
                recolors.Add((from, string.Join(' ', words[2..])));
                unusedRecolors.Add(from);
                return true;
            case ["split", "off"]:
                split = null;
                return true;
            case ["split", var left, var right]:
                split = (Color.Parse(left).Linear, Color.Parse(right).Linear);
                return true;
            case ["portrait", var center, var size, var felt]:
                Portrait = (Words.Vector(center), float.Parse(size));
                Felt = Color.Parse(felt);
                return true;
            case ["alias", var model]:
                aliases.Add(model);
                return true;
            default:
                return false;
        }
    }

    private bool ReadMotion(string[] words)
    {
        switch (words)
        {
            case ["move", var name, .. var options]:
                // A repeated name starts over with an empty move, whereas amend keeps the tracks
                // and cues and adds to them.
                Open(moves[name] = new Move(), options);
                return true;
            case ["amend", var name, .. var options]:
                Open(Known(name), options);
                return true;
            case ["add", var name, var strength] when openMove is not null:
                // Copies the tracks as they stand now; tracks added to the source later do not
                // follow. Strengths multiply, so a track of 0.5 added at 0.5 counts 0.25.
                openMove.AddTracksOf(Known(name), float.Parse(strength));
                return true;
            case ["cue", var phase, var kind and ("effect" or "sound"), var name, .. var at and ([] or [_])] when openMove is not null:
                openMove.Cues.Add(new MoveCue(Phase(float.Parse(phase)), kind == "sound", name, at.FirstOrDefault()));
                return true;
            case ["play", var name, "for", .. var activities]:
                // Called only for its exception, so that Activities and Moves can index moves
                // without a check.
                Known(name);
                Array.ForEach(activities, activity => moveByActivity[activity] = name);
                return true;
            default:
                return false;
        }
    }

    private void Open(Move move, string[] words)
    {
        var options = new Words(words);
        // An option that is not given keeps the move's value, which is the default for a new move
        // and the earlier setting for an amended one. Flags are only switched on here, except that
        // a stride clears Treads.
        move.Length = options.Optional("length") ?? move.Length;
        move.Beat = options.Optional("beat") ?? move.Beat;
        move.Treads |= options.Flag("treads");
        if (options.Optional("stride") is { } stride)
        {
            move.Stride = stride;
            // A given stride wins over measuring, even with "treads" on the same line; a later
            // amend with "treads" turns measuring on again.
            move.Treads = false;
        }

        move.Steps = options.List("steps") ?? move.Steps;
        move.Loops |= options.Flag("loop");
        move.Masked |= options.Flag("masked");
        move.TrailsCloth |= options.Flag("cloth");
        options.End();
        // A missing beat is checked as 0, which passes.
        if (move.Steps.Append(move.Beat ?? 0).Any(phase => phase is < 0 or > 1))
            throw new FormatException("A beat or step lies at a phase from 0 to 1.");

        openMove = move.Length > 0 ? move : throw new FormatException("A move needs a length above 0.");
    }

    private Move Known(string name) => moves.GetValueOrDefault(name) ?? throw new FormatException($"There is no move {name}.");

    private void AddBone(string[] entry)
    {
        // "cape2<cape" names the bone and its parent, which must already exist; without '<' the
        // bone has no parent.
        string[] names = Words.At(entry, 0).Split('<');
        Skeleton.Add(names[0], names.Length > 1 ? names[1] : null, Words.Vector(Words.At(entry, 1)));
    }

    private void SetRest(string[] entry)
    {
        // A name without a side finds both twins: "uarm" sets uarm_l and uarm_r to the same
        // angles, which Skeleton.Pose mirrors.
        var named = Skeleton.Bones.Where(bone => Skeleton.Names(Words.At(entry, 0), bone)).ToList();
        if (named.Count == 0)
            throw new FormatException($"There is no bone {entry[0]}.");

        named.ForEach(bone => bone.Rest = Words.Vector(Words.At(entry, 1)));
    }
}
