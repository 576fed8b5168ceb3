namespace Client;

/// <summary>Keeps its rectangle clear of notches and rounded corners.</summary>
public sealed class SafeArea_UGUI : Component
{
    Box lastSafeArea;

    protected override void OnCreated() => ApplySafeArea();

    protected override void OnFrame()
    {
        if (Screen.SafeArea != lastSafeArea) ApplySafeArea();
    }

    public void ApplySafeArea()
    {
        lastSafeArea = Screen.SafeArea;
        Rect.AnchorMin = new Vector2(lastSafeArea.X, lastSafeArea.Y) / Screen.Size;
        Rect.AnchorMax = new Vector2(lastSafeArea.X + lastSafeArea.Width, lastSafeArea.Y + lastSafeArea.Height) / Screen.Size;
    }

    public static bool IsSafeAreaApplied() => Screen.SafeArea.Height < Screen.Size.Y || Screen.SafeArea.Width < Screen.Size.X;

    public Box GetSafeAreaRect() => Rect.Box;
}
