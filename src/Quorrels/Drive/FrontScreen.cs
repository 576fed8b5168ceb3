using Client;
using Engine;

namespace Quorrels;

/// <summary>The screen that the player has in front of him.</summary>
static class FrontScreen
{
    internal static string Name => UIManager.Instance.IsAlive() && TopScreen() is { } top ? top.id.name : Scenes.Active;

    /// <summary>What it says, so that a question nobody expected explains itself.</summary>
    internal static string Words =>
        string.Join(" | ", TopScreen()?.Node.GetAllBelow<Label>().Select(label => label.Text).Where(text => text != "").Take(4) ?? []);

    /// <summary>Whether a screen or scene of that name is in front and has finished opening.</summary>
    internal static bool Is(string name)
    {
        if (SampleScreen.IsOpen && SampleScreen.Name == name) return true;
        if (!UIManager.Instance.IsAlive()) return Scenes.Active == name;
        if (UIManager.Instance.IsBusy) return false;
        if (TopScreen() is not { } top) return Scenes.Active == name;
        if (top.id.name != name && top.Node.Name != name) return Scenes.Active == name;
        return top.anime is not { } anime || !anime.IsAlive() || anime.Time >= anime.Duration;
    }

    /// <summary>The uppermost that is a screen for the player, not only a background.</summary>
    static PopUp? TopScreen() => UIManager.Instance.GetScreen(0) is { } top && top.id != ScreenId.ScreenBgId ? top : null;
}
