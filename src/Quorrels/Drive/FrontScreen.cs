using Client;
using Engine;

namespace Quorrels;

/// <summary>The screen in front or, if none is open, the scene.</summary>
static class FrontScreen
{
    internal static string Name => UIManager.Instance.IsAlive() && TopScreen() is { } top ? top.id.name : Scenes.Active;

    /// <summary>The first texts on the screen, so that error messages explain an unexpected dialog.</summary>
    internal static string Words =>
        string.Join(" | ", TopScreen()?.Node.GetAllBelow<Label>().Select(label => label.Text).Where(text => text != "").Take(4) ?? []);

    /// <summary>Whether a screen or scene of that name has finished opening. A screen must be in front, but a scene may have screens in front of it.</summary>
    internal static bool Is(string name)
    {
        if (SampleScreen.IsOnOwnCanvas && SampleScreen.Name == name) return true;
        if (!UIManager.Instance.IsAlive()) return Scenes.Active == name;
        if (UIManager.Instance.IsBusy) return false;
        if (TopScreen() is not { } top) return Scenes.Active == name;
        if (top.id.name != name && top.Node.Name != name) return Scenes.Active == name;
        bool isOpening = top.anime is { } anime && anime.IsAlive() && anime.Time < anime.Duration;
        return !isOpening;
    }

    /// <summary>The screen in front; null if there is only the background.</summary>
    static PopUp? TopScreen() => UIManager.Instance.GetTopScreen() is { } top && top.id != ScreenId.ScreenBgId ? top : null;
}
