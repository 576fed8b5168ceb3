using Client;
using Quorrels.UI.Screens;
using QZ_MiniTasks;

namespace VelMora.UI;

/// <summary>Leads from home to the social page.</summary>
public sealed class SocialButtonScript : Component
{
    const string kString = "SOCIAL";

    [Field] CustomButtonView m_socialBtn = null!;

    protected override void OnFirstFrame() => m_socialBtn.Init(kString, AudioClipHandler.ClickDefault, () =>
    {
        if (QZ_UtilityClass.CheckForInternetOrShowAlert()) ScreenButton.Open(ScreenId.SocialScreenId, hideCurrent: true);
    });
}
