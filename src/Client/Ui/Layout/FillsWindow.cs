namespace Client;

/// <summary>Makes the content of a scroll view at least as wide as the view, so that a few items can be centred.</summary>
public sealed class FillsWindow : Component
{
    protected override void OnEnabled()
    {
        Screen.Resized += Fit;
        Fit();
    }

    protected override void OnDisabled() => Screen.Resized -= Fit;

    void Fit()
    {
        if (Node.Parent?.Rect is { } window) Node.Get<LayoutItem>()!.MinSize = new(window.Size.X, 0);
    }
}
