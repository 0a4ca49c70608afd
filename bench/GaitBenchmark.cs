/*
 * Measures the gait of each figure's treading activities and prints foot speed, depth and slip.
 */
namespace Kelvo.Bench;

/// <summary>Whether the feet of every walking figure keep pace with the ground.</summary>
internal sealed class GaitBenchmark : Benchmark
{
    public override string Name => "gait";

    public override string Summary => "for every figure that treads: the speed of its feet on the ground, and how much they slip";

    public override void Run(CommandLine options)
    {
        // Units can share a figure, which is then measured once.
        foreach (var figure in UnitTemplates.Names().Select(npc => UnitTemplates.FigureOf(npc)!).Distinct())
        {
            foreach (var (_, move) in figure.Recipe.Activities.Where(entry => entry.Move.Treads))
            {
                var gait = Gait.Measure(figure.Recipe, figure.Pieces[0].Mesh, move);
                // Depth is in metres, hence the factor of 100.
                string feet = $"feet at {gait.Speed:0.0} m/s, {Maths.RoundAway(100 * gait.Depth)} cm deep";
                // Slip is a fraction: 0.07 prints as 7 %.
                Figure($"{figure.Name}, {feet}, slip", Math.Round(100 * gait.Slip), "%");
            }
        }
    }
}
