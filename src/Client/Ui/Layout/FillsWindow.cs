namespace Client;

/// <summary>What scrolls is never smaller than its window, so that a few things stand in its middle.</summary>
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
