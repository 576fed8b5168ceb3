/*
 * Converts the screen's safe area into anchors, as fractions of the window, on creation and again
 * in a frame where the area differs from the one last applied.
 */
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
        // In a window 2000 wide, a safe area from 100 to 1900 gives the anchors 0.05 and 0.95.
        Rect.AnchorMin = lastSafeArea.Low / Screen.Size;
        Rect.AnchorMax = lastSafeArea.High / Screen.Size;
    }

    public static bool IsSafeAreaApplied() => Screen.SafeArea.Height < Screen.Size.Y || Screen.SafeArea.Width < Screen.Size.X;

    public Box GetSafeAreaRect() => Rect.Box;
}
