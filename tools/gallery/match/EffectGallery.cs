/*
 * Plays particle effects beside a hero on the map, either one of them live or many on a sheet of
 * stills. One sets the scene, starts the first match and advances the host. Sheet runs each effect
 * twice through Run: Rehearse measures its duration and reach, then Film captures three moments,
 * which Paste reduces into one picture that Show puts on a canvas under the captions. SetScene
 * must come first, as it sets the camera that Rehearse projects with and the ground height that
 * particles share.
 */
using Kelvo.Client.Particles;

namespace Kelvo.Tools;

/// <summary>Effects on a lane of the map, around a hero, from the game's camera. Options: "--foe", "--lowres", and the map's.</summary>
public static class EffectGallery
{
    private const int Moments = 3;
    private const int Columns = 2;
    private const int CellHeight = 180;
    /// <summary>
    /// Both runs of an effect use this step, so that the duration measured in the first fits the
    /// second.
    /// </summary>
    private const float Frame = 1f / 60;

    /// <summary>When an effect that says nothing else is released, in seconds.</summary>
    private const float DefaultRelease = 1.2f;

    /// <summary>
    /// In game units; SetScene converts it to metres for the hero and the effects.
    /// </summary>
    private static readonly Vector3 Lane = new(-1750, 128, -1800);

    [GalleryEntry("effect", "the first effect whose path contains :text, after \"--at SECONDS\"")]
    private static void One(GalleryStage stage)
    {
        var origin = SetScene(stage);
        Play(stage, Matching(stage)[0], origin);
        stage.Host.Advance(stage.Options.Number("at", 0.2f));
    }

    [GalleryEntry("effects", "the effects whose paths contain one of :a,b,c, at three moments each; \"--page N\" for more")]
    private static void Sheet(GalleryStage stage)
    {
        // A lower screen would hold no row, and the page size below would be 0.
        if (Screen.Height < CellHeight)
            throw new GalleryException($"The sheet needs a height of at least {CellHeight} pixels.");

        var origin = SetScene(stage);
        // Whole rows only: a height of 900 gives 5 rows of 2 effects, so page 1 starts at the
        // eleventh match.
        int perPage = Screen.Height / CellHeight * Columns;
        List<EffectPreview> previews = [.. Matching(stage).Skip(perPage * stage.Options.Number("page", 0)).Take(perPage)];
        var sheet = new Picture(Screen.Width, Screen.Height);
        var cell = new Vector2(Screen.Width / (Columns * Moments), CellHeight);
        // Corners count from the top left. On a sheet 1600 wide a cell is 266 by 180, so moment 1
        // of effect 3 starts at (1064, 180).
        Vector2 CornerOf(int index, int moment) => cell * new Vector2(index % Columns * Moments + moment, index / Columns);

        List<string> captions = [];
        foreach (var (index, preview) in previews.Index())
        {
            var (duration, reach) = Rehearse(stage, preview, origin);
            // Paste reads an area of shrink times the cell from the shot, so this bound keeps it
            // inside the screen: at 1600 by 900 it is 5, set by the height.
            int widestShrink = Math.Min(Screen.Height / CellHeight, Columns * Moments);
            // The reach should fill at most 0.6 of the cell's height, 108 pixels, from the middle:
            // 250 pixels give 2.3, so a shrink of 3 and the caption "1:3".
            int shrink = Math.Clamp((int)MathF.Ceiling(reach / (0.6f * CellHeight)), 1, widestShrink);
            captions.Add($"{Path.GetFileNameWithoutExtension(preview.Path)}  1:{shrink}");
            Film(stage, preview, origin, duration, (moment, shot) => Paste(shot, shrink, sheet, CornerOf(index, moment), cell));
        }

        var page = Show(sheet);
        foreach (var (index, caption) in captions.Index())
            AddCaption(page, caption, CornerOf(index, 0), cell);
    }

    /// <summary>Effects that share their file with an earlier one are left out.</summary>
    private static List<EffectPreview> Matching(GalleryStage stage)
    {
        // Terms are tried in the order given and a path may match several. The file's bytes become
        // a string because arrays would be compared by reference and never count as equal.
        List<EffectPreview> previews =
        [
            .. stage.Argument.Split(',').SelectMany(text => EffectPreview.Paths.Where(path => path.Contains(text)))
                .DistinctBy(path => Convert.ToBase64String(Resources.Bytes(PDef.Folder + PDef.Key(path))!))
                .Select(path => new EffectPreview(path)),
        ];
        return previews.Count > 0 ? previews : throw new GalleryException($"No effect's path contains \"{stage.Argument}\".");
    }

    private static Vector3 SetScene(GalleryStage stage)
    {
        MapGallery.Show(stage, Lane, KelvoCameraRig.DistanceNormal * PMath.UnitToMeter, KelvoCameraRig.PitchNormal);
        stage.Camera.FieldOfView = KelvoCameraRig.VFovNormal(Screen.Height);
        var origin = Lane * PMath.UnitToMeter;
        // Effects meet a flat ground at the lane's height, whatever the position asked about.
        ParticleWorld.Ground = _ => origin.Y;
        var hero = UnitTemplates.Get("npc_kelvo_hero_axe")?.Instantiate(origin, Maths.YawRotation(150));
        hero?.LocalScale *= Figure.HeroMatchScale;
        return origin;
    }

    private static FxHandle Play(GalleryStage stage, EffectPreview preview, Vector3 origin)
    {
        var fx = preview.Play(origin);
        KelvoFx.SetHostile(fx, stage.Options.Has("foe"));
        fx.Effect?.LowRes = stage.Options.Has("lowres");
        return fx;
    }

    /// <summary>Runs an effect to its end, calling back with its age after every frame.</summary>
    private static void Run(GalleryStage stage, EffectPreview preview, Vector3 origin, Action<FxHandle, float> afterFrame)
    {
        var fx = Play(stage, preview, origin);
        // The age starts at one frame because the callback comes after the step. The loop ends
        // only when the effect is no longer live, so Release is what ends a lasting one; it is
        // called on each frame past the release time.
        for (float age = Frame; fx.Live; age += Frame)
        {
            if (age > (preview.ReleaseTime ?? DefaultRelease))
                fx.Release();
            stage.Host.Step(Frame, draw: false);
            afterFrame(fx, age);
        }
    }

    /// <summary>How long an effect lasts, and how many pixels it reaches from the middle of the screen, in cells of its shape.</summary>
    private static (float Duration, float Reach) Rehearse(GalleryStage stage, EffectPreview preview, Vector3 origin)
    {
        float duration = 0f;
        float reach = 0f;
        var half = new Vector2(Screen.Width, Screen.Height) / 2;
        Run(stage, preview, origin, (_, age) =>
        {
            // Overwritten each frame, so the age of the last one remains as the duration.
            duration = age;
            foreach (var vertex in ParticleWorld.Context.Buffer.Vertices)
            {
                var offset = Vector2.Abs(stage.Camera.WorldToScreenPoint(vertex.Pos).AsVector2() - half);
                // Width counts 0.68 because cells are wider than high, 180 / 266 at a width of
                // 1600. An offset of (300, 100) becomes 204 against 100, and after the allowance
                // of 0.8 a reach of 163.
                reach = MathF.Max(reach, MathF.Max(offset.X * 0.68f, offset.Y) * 0.8f);
            }
        });
        return (duration, reach);
    }

    private static void Film(GalleryStage stage, EffectPreview preview, Vector3 origin, float duration, Action<int, Picture> take)
    {
        // Short effects bring the first moment forward: 2 seconds give 0.1, 0.66 and 1.28, while
        // 0.3 seconds give 0.06, 0.1 and 0.19.
        float[] moments = [MathF.Min(0.1f, duration * 0.2f), duration * 0.33f, duration * 0.64f];
        int next = 0;
        Run(stage, preview, origin, (_, age) =>
        {
            // Takes at most one picture per frame; a moment that falls in the same frame as the
            // one before is taken on the next.
            if (next < Moments && age >= moments[next])
                take(next++, stage.Host.Capture());
        });
    }

    /// <summary>Copies the middle of a shot, reduced, into the cell whose top left corner is given.</summary>
    private static void Paste(Picture shot, int shrink, Picture sheet, Vector2 corner, Vector2 cell)
    {
        // One pixel less than the cell each way leaves a line between neighbours.
        int width = (int)cell.X - 1;
        int height = (int)cell.Y - 1;
        for (int i = 0; i < width * height; i++)
        {
            var (y, x) = Math.DivRem(i, width);
            var sum = Vector3.Zero;
            // Averages a square of shrink by shrink pixels, so thin sparks fade instead of
            // dropping out as they would if single pixels were picked.
            for (int sample = 0; sample < shrink * shrink; sample++)
            {
                var pixel = shot[
                    shot.Width / 2 + (x - width / 2) * shrink + sample % shrink,
                    shot.Height / 2 + (y - height / 2) * shrink + sample / shrink];
                sum += new Vector3(pixel.R, pixel.G, pixel.B) / (shrink * shrink);
            }
            // Picture rows count from the bottom but corners from the top. In a sheet 900 high, a
            // corner at 180 with height 179 fills rows 541 to 719.
            sheet[(int)corner.X + x, sheet.Height - (int)corner.Y - height + y] = new Color32((byte)sum.X, (byte)sum.Y, (byte)sum.Z, 255);
        }
    }

    private static UiRect Show(Picture sheet)
    {
        sheet.MakeOpaque();
        var texture = new Texture(sheet.Width, sheet.Height);
        texture.SetPixels<Color32>(sheet.Pixels);
        var page = UiRect.Create(Canvas.Create("Effects", 0, new Vector2(sheet.Width, sheet.Height)).Rect, "Sheet");
        page.SizeDelta = new Vector2(sheet.Width, sheet.Height);
        page.Add<TextureImage>().Texture = texture;
        return page;
    }

    private static void AddCaption(UiRect page, string text, Vector2 corner, Vector2 cell)
    {
        var rect = UiRect.Create(page, "Caption");
        // Anchor and pivot at the top left let the caption use the same corners as the cells, with
        // y negated.
        rect.AnchorMin = rect.AnchorMax = rect.Pivot = Vector2.UnitY;
        rect.Position = new Vector2(corner.X + 4, -corner.Y);
        rect.SizeDelta = new Vector2(cell.X * Moments, 20);
        var label = rect.Add<Label>();
        label.Text = text;
        label.Size = 14;
        label.Align = TextAlign.MiddleLeft;
        label.Outline = new TextBacking(Color.Black, default, 1.5f);
    }
}
