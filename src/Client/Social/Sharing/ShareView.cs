/*
 * Shows just the buttons whose way of sharing is in the given list, and reports a tap with that
 * button's source.
 */
using QZ_MiniTasks;

namespace Client;

/// <summary>Row of buttons for the ways of sharing.</summary>
public sealed class ShareView : Component
{
    [Field] List<Button> m_shareBtns = [];

    public void Init(List<SocialMediaShareSource> sources, Action<SocialMediaShareSource> onBtnTap)
    {
        foreach (var button in m_shareBtns)
        {
            // Each button's node must carry a ShareButtonView.
            var source = button.Node.Get<ShareButtonView>()!.GetSocialMediaShareSource();
            button.Node.Active = sources.Contains(source);
            button.WhenPressed(() => onBtnTap(source));
        }
    }
}
