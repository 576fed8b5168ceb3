/*
 * Opens the social screen in place of the current one when its button is tapped, provided that the
 * internet check passes; otherwise the player stays where they are.
 */
using Client;
using Quorrels.UI.Screens;
using QZ_MiniTasks;

namespace VelMora.UI;

/// <summary>Button that opens the social page.</summary>
public sealed class SocialButtonScript : Component
{
    const string kTitle = "SOCIAL";

    [Field] CustomButtonView m_socialBtn = null!;

    protected override void OnFirstFrame() => m_socialBtn.Init(kTitle, AudioClipHandler.ClickDefault, () =>
    {
        if (QZ_UtilityClass.CheckForInternetOrShowAlert()) ScreenButton.Open(ScreenId.SocialScreenId, hideCurrent: true);
    });
}
