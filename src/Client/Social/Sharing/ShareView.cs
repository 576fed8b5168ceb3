using QZ_MiniTasks;

namespace Client;

/// <summary>A row of ways to share.</summary>
public sealed class ShareView : Component
{
    [Field] List<Button> m_shareBtns = [];

    public void Init(Action<SocialMediaShareSource> onBtnTap)
    {
        foreach (var button in m_shareBtns)
        {
            var source = button.Node.Get<ShareButtonView>()!.GetSocialMediaShareSource();
            button.Tapped += () => QZ_UtilityClass.ShowScaleDownAnimOnBtnClick(button.Node, AudioClipHandler.ClickDefault, () => onBtnTap(source));
        }
    }
}
