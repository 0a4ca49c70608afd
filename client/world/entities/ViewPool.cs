namespace Kelvo.Client;

/// <summary>The views that no entity is using, by what they were made from.</summary>
internal sealed class ViewPool
{
    private const int MostPerModel = 64;

    private readonly Dictionary<ViewModel, Stack<EntityView>> idle = [];

    /// <summary>An active view, as it was made.</summary>
    public EntityView Take(ViewModel model)
    {
        if (!IdleOf(model).TryPop(out var view))
            return Make(model);

        view.Root.SetActive(true);
        return view;
    }

    public void Return(EntityView view)
    {
        view.Reset();
        if (view.Model is { } model && Exists(view.Root) && IdleOf(model) is { Count: < MostPerModel } waiting)
            waiting.Push(view);
        else
            view.Root.Destroy();
    }

    /// <summary>Makes views ahead of need, until that many wait.</summary>
    public void Stock(ViewModel model, int count)
    {
        for (int missing = count - IdleOf(model).Count; missing > 0; missing--)
            Return(Make(model));
    }

    public void Clear()
    {
        foreach (var view in idle.Values.SelectMany(waiting => waiting))
            view.Root.Destroy();
        idle.Clear();
    }

    private static EntityView Make(ViewModel model) => new(ViewFactory.Build(model), model);

    private Stack<EntityView> IdleOf(ViewModel model) =>
        idle.TryGetValue(model, out var waiting) ? waiting : idle[model] = new(MostPerModel);
}
