namespace Kelvo.Ui;

/// <summary>In a player's first match, says what to do next, one thing at a time, each until it has been done.</summary>
public sealed class HudFirstSteps : Component
{
    private const float LongestWait = 25f;
    private const float WalkedFarEnough = 6f;
    private const float CreepsMeet = 15f;

    private readonly Queue<Step> steps = new();
    private MobileHud hud = null!;
    private float shownFor;

    protected override void OnStart()
    {
        hud = Object.Get<MobileHud>()!;
        var hero = hud.Hero;
        var start = hud.HeroPos;
        int startingGold = hero.Gold;
        steps.Enqueue(new Step("Изучите способность: нажмите «+» над её кнопкой справа внизу", () => hero.SkillPoints == 0));
        steps.Enqueue(new Step("Купите первые предметы: нажимайте на «Быструю покупку» справа вверху", () => hero.Gold < startingGold / 2));
        steps.Enqueue(new Step("Нажмите на землю, чтобы идти. Если удерживать, герой пойдёт за указателем",
            () => Vector3.Distance(hud.HeroPos, start) > WalkedFarEnough));
        string corner = hero.Team == Team.Radiant ? "правом верхнем" : "левом нижнем";
        steps.Enqueue(new Step($"Цель: разрушить главное здание врага, красный ромб в {corner} углу карты"));
        steps.Enqueue(new Step("Идите по дороге к своей передней башне. В 0:00 выйдут ваши крипы: держитесь за ними"));
        steps.Enqueue(new Step("Удерживайте любую кнопку, чтобы узнать, что она делает"));
        steps.Enqueue(new Step("Нажмите на врага, чтобы атаковать. Золото за крипа получает тот, кто его добил", () => hero.LastHits > 0,
            NotBefore: CreepsMeet));
    }

    protected override void OnFrame()
    {
        if (!steps.TryPeek(out var step))
        {
            Destroy();
        }
        else if (step.Done?.Invoke() == true || shownFor > LongestWait)
        {
            steps.Dequeue();
            shownFor = 0f;
        }
        else if (!hud.PanelOpen && GameClient.MatchTime >= step.NotBefore)
        {
            shownFor += Time.Delta;
            hud.Toast(step.Text, seconds: 0.7f);
        }
    }

    private sealed record Step(string Text, Func<bool>? Done = null, float NotBefore = float.MinValue);
}
