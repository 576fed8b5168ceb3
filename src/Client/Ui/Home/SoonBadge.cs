using Quorrels.UI.Screens;

namespace Client;

/// <summary>Says on a button that its screen is still to come; it is gone once the screen is there.</summary>
public sealed class SoonBadge : Component
{
    [Field] string mScreen = "";

    protected override void OnFirstFrame() => Node.Active = mScreen == "" || !ScreenButton.Exists(mScreen);
}
