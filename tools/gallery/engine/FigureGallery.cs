/*
 * Lays out animated figures in a grid and points the stage's camera at them. Figures puts
 * different figures side by side, each looping a movement, while Moves gives each activity a row
 * of one figure frozen at successive moments. Both work out a cell size from the recipes, create a
 * Grid, which also sets up lawn and camera, and then let Put place one figure per index, row by
 * row.
 */
namespace Kelvo.Tools;

/// <summary>Shows figures and their movements.</summary>
internal static class FigureGallery
{
    private const float Facing = 160;
    private const int Phases = 8;

    [GalleryEntry("figure", "figures by name, such as figure:axe,lina, or all; --play RUN, --yaw 160, --game for the game's camera")]
    private static void Figures(GalleryStage stage)
    {
        string[] names = stage.Argument.Length > 0
            ? stage.Argument.Split(',')
            : [.. Resources.List(Figure.Folder.TrimEnd('/')).Select(Path.GetFileName)!];
        var figures = Array.ConvertAll(names, Find);
        // Up to five figures stand in one row; more make a grid wider than it is deep. Ten give
        // the root of 22, about 4.7, so 5 columns, and the rounded-up division below gives 2 rows.
        int columns = figures.Length <= 5 ? figures.Length : (int)MathF.Ceiling(MathF.Sqrt(figures.Length * 2.2f));
        var grid = new Grid(stage, columns, (figures.Length + columns - 1) / columns, figures.Average(Size) * 1.1f);
        foreach (var (index, figure) in figures.Index())
        {
            var player = grid.Put(figure, index, stage.Options.Number("yaw", Facing));
            // A figure without the asked activity is left as it was built, so one missing movement
            // does not spoil a sheet of many figures.
            player[stage.Options.Text("play") ?? "IDLE"]?.Enabled = true;
            foreach (var state in player.States.Where(state => state.Enabled))
            {
                state.Weight = 1;
                state.Wrap = WrapMode.Loop;
            }
        }
    }

    [GalleryEntry("moves", "film strips of one figure, such as moves:axe; --play ATTACK,DIE", Height = 1100)]
    private static void Moves(GalleryStage stage)
    {
        var figure = Find(stage.Argument.Length > 0 ? stage.Argument : "axe");
        string[] activities = (stage.Options.Text("play") ?? "RUN,ATTACK,CAST_ABILITY_1,DISABLED,DIE").Split(',');
        var grid = new Grid(stage, Phases, activities.Length, Size(figure) * 1.05f);
        // One index runs through the whole strip: the quotient by Phases picks the activity, the
        // remainder the moment.
        for (int index = 0; index < Phases * activities.Length; index++)
        {
            string activity = activities[index / Phases];
            var state = grid.Put(figure, index, stage.Options.Number("yaw", 125f))[activity]
                ?? throw new GalleryException($"{figure.Name} has no activity {activity}.");
            state.Enabled = true;
            state.Weight = 1;
            // Speed 0 holds the pose while the host runs, so a window shows the same strip as a
            // saved picture.
            state.Speed = 0;
            // Dividing by Phases - 1 makes the strip include both ends: column 0 is at time 0 and
            // column 7 at the full length.
            state.Time = state.Length * (index % Phases) / (Phases - 1);
        }
    }

    private static Figure Find(string name) => Figure.Load(name) ?? throw new GalleryException($"There is no figure \"{name}\".");

    /// <summary>
    /// The floor of 1.6 keeps the cells of very small figures from shrinking with them.
    /// </summary>
    private static float Size(Figure figure) => Math.Max(1.6f, figure.Recipe.Height * figure.Recipe.Scale * 1.2f);

    /// <summary>Rows of figures on a lawn, from the back to the front, with the camera on them.</summary>
    private sealed class Grid
    {
        private const float Pitch = 28;

        private readonly int columns;
        private readonly Vector3 first;
        private readonly Vector3 step;

        public Grid(GalleryStage stage, int columns, int rows, float cell)
        {
            bool forGame = stage.Options.Has("game");
            float rise = MathF.Sin((forGame ? GalleryStage.GamePitch : Pitch) * Maths.Deg2Rad);
            this.columns = columns;
            // Depth looks shortened by the sine of the camera's pitch, so rows are spread by its
            // inverse. At 28 degrees the sine is about 0.47 and rows lie about 2 cells apart,
            // which looks like 0.95 of a cell. Negative z brings later rows to the front.
            step = new Vector3(cell, 0, -cell * 0.95f / rise);
            // Half the grid's extent back from the origin, so that the grid is centred where the
            // camera looks.
            first = -step * new Vector3(columns - 1, 0, rows - 1) / 2;
            stage.AddGround();
            if (!forGame)
            {
                // Half the height of the view, taken from whichever needs more room. Eight columns
                // and five rows at an aspect of 1.45 need 8.6 / 1.45, about 5.9 cells, against 5.3
                // for the rows, so the columns decide.
                float half = Math.Max(rows + 0.3f, (columns + 0.6f) / stage.Camera.Aspect) * cell / 2;
                float halfWidth = half * stage.Camera.Aspect;
                stage.Camera.Orbit(Vector3.UnitY * cell * 0.45f, half * 3, Pitch);
                stage.Camera.Projection = Projections.Orthographic(-halfWidth, halfWidth, -half, half, 0, stage.Camera.FarClip);
                RenderSettings.ShadowMapSize = 4096;
            }
        }

        public AnimationPlayer Put(Figure figure, int index, float yaw)
        {
            var place = first + step * new Vector3(index % columns, 0, index / columns);
            return figure.Build(new SceneObject(figure.Name, place, Maths.YawRotation(yaw)), figure.Clips());
        }
    }
}
