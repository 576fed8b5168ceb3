using Client;
using QZ_MiniTasks;
using VelMora.Utilities;

namespace VelMora.UI;

/// <summary>A button for one network, on any screen; it shows only where the game has a page there.</summary>
public sealed class SocialFollowBtn : Component
{
    [Field] Button m_socialButton = null!;
    [Field] SocialMediaShareSource m_socialMediaShareSource;

    protected override void OnCreated()
    {
        m_socialButton.Tapped += OnSocialButtonTap;
        m_socialButton.Node.Active = SocialFollowUtility.GetFollowWebUrl(m_socialMediaShareSource) != "";
    }

    void OnSocialButtonTap() => QZ_UtilityClass.ShowScaleDownAnimOnBtnClick(
        m_socialButton.Node, AudioClipHandler.ClickDefault, () => SocialFollowUtility.FollowSocialPage(m_socialMediaShareSource));
}
