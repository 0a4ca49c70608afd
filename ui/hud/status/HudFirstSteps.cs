namespace Kelvo.Ui;

/// <summary>In a player's first match, says what to do next, one thing at a time, each until it has been done.</summary>
public sealed class HudFirstSteps : Component
{
    private const float LongestWait = 25f;
    private const float WalkedFarEnough = 6f;

    private readonly Queue<Step> steps = new();
    private MobileHud hud = null!;
    private float shownFor;

    protected override void OnStart()
    {
        hud = Object.Get<MobileHud>()!;
        HeroMirror hero = hud.Hero;
        Vector3 start = hud.HeroPos;
        int startingGold = hero.Gold;
        steps.Enqueue(new Step("Изучите способность: нажмите «+» над её кнопкой справа внизу", () => hero.SkillPoints == 0));
        steps.Enqueue(new Step("Купите первые предметы: нажимайте на «Быструю покупку» справа вверху", () => hero.Gold < startingGold / 2));
        steps.Enqueue(new Step("Нажмите на землю, чтобы идти. Если удерживать, герой пойдёт за указателем",
            () => Vector3.Distance(hud.HeroPos, start) > WalkedFarEnough));
        steps.Enqueue(new Step("Идите по линии вместе со своими крипами. Цель: разрушить главное здание врага", static () => false));
        steps.Enqueue(new Step("Нажмите на врага, чтобы атаковать. Удерживайте любую кнопку, чтобы узнать, что она делает",
            static () => false));
    }

    protected override void OnFrame()
    {
        if (!steps.TryPeek(out Step? step))
        {
            Destroy();
        }
        else if (step.Done() || shownFor > LongestWait)
        {
            steps.Dequeue();
            shownFor = 0f;
        }
        else if (!hud.PanelOpen)
        {
            shownFor += Time.Delta;
            hud.Toast(step.Text, seconds: 0.7f);
        }
    }

    private sealed record Step(string Text, Func<bool> Done);
}
