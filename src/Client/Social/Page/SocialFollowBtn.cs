using Client;
using QZ_MiniTasks;
using VelMora.Utilities;

namespace VelMora.UI;

/// <summary>Button that opens the game's page on a social network. Hidden if there is no such page.</summary>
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
