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
        if (TopScreen() is { } top && (top.id.name == name || top.Node.Name == name)) return !IsOpening(top);
        return Scenes.Active == name;
    }

    static bool IsOpening(PopUp screen) => screen.anime is { } anime && anime.IsAlive() && anime.Time < anime.Duration;

    /// <summary>The screen in front; null if there is only the background.</summary>
    static PopUp? TopScreen() => UIManager.Instance.GetTopScreen() is { } top && top.id != ScreenId.ScreenBgId ? top : null;
}
