using System.Collections;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The field for a nickname. It says whether the name will do: at once by its form, then by asking the service.</summary>
internal sealed class NickField
{
    /// <summary>The pause in typing after which the service is asked.</summary>
    private const float NickCheckDelay = 0.35f;

    private const float ShakeReach = 16;
    private const float ShakeStepSeconds = 0.064f;

    private static readonly float[] ShakeOffsets = [-1, 0.85f, -0.6f, 0.3f, 0];

    private readonly TextField input;
    private readonly Label status;
    private readonly Label count;
    private readonly Vector2 restingPlace;
    private Routine? check;

    /// <summary>Takes the whole width of the parent between its margins.</summary>
    public NickField(UiRect parent, float margin, float y)
    {
        input = FormWidgets.Field(parent, "Nick", "Ник", "", Nickname.Max);
        restingPlace = FormWidgets.Span(input.Rect, 0, 1, y, FormWidgets.FieldHeight, margin, margin).Position;
        input.Changed += _ => OnNickEdit();
        status = FormWidgets.Plain(Txt(input.Rect, "Status", "", 28, Radiant, TextAlign.MiddleRight, Bold));
        Fill(status.Rect, right: 28).SetAnchors(new Vector2(0.4f, 0), Vector2.One);

        string rules = $"{Nickname.Min}–{Nickname.Max} символов: буквы, цифры, дефис, подчёркивание";
        float under = y + FormWidgets.FieldHeight + 8;
        FormWidgets.Span(Txt(parent, "Rules", rules, 24, Muted, TextAlign.MiddleLeft, Regular).Rect, 0, 1, under, 36, margin, margin);
        count = Txt(parent, "Count", "", 24, Muted, TextAlign.MiddleRight, Regular);
        FormWidgets.Span(count.Rect, 0, 1, under, 36, margin, margin);
    }

    public string Nick => input.Text.Trim();

    public void Show(string nick)
    {
        input.SetQuietly(nick);
        OnNickEdit();
    }

    /// <summary>Shakes, and says why; a check that is under way no longer has the last word.</summary>
    public void Refuse(string why)
    {
        check?.Stop();
        Say(why, Danger);
        Routines.Start(input, Shake());
    }

    private void OnNickEdit()
    {
        check?.Stop();
        count.Text = $"{Nick.Length} / {Nickname.Max}";
        if (Nick != "" && Nickname.Problem(Nick) is { } problem)
        {
            Say(problem, Danger);
        }
        else if (Nick != "" && OnlineMenu.HasService)
        {
            Say("Проверяем…", Muted);
            check = Routines.Start(input, CheckNickLater());
        }
        else
        {
            Say("", Muted);
        }
    }

    private IEnumerator CheckNickLater()
    {
        yield return new WaitRealSeconds(NickCheckDelay);
        yield return OnlineService.CheckName(Nick, (verdict, error) =>
        {
            if (verdict is null)
                Say(error, Muted);
            else if (verdict.Ok)
                Say("Свободно", Radiant);
            else
                Say(verdict.Problem, Danger);
        });
    }

    private IEnumerator Shake()
    {
        foreach (float offset in ShakeOffsets)
        {
            input.Rect.Position = restingPlace + Vector2.UnitX * ShakeReach * offset;
            yield return new WaitRealSeconds(ShakeStepSeconds);
        }
    }

    private void Say(string? text, Color color)
    {
        status.Text = text ?? "";
        status.Color = color;
    }
}
