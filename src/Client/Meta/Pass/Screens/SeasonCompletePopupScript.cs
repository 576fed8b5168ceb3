/*
 * Plays a click sound and closes the popup when its button is tapped; the handler is attached only
 * while the popup is enabled, so enabling it again doesn't make one tap run the handler twice.
 */
using Client;
using QZ_MiniTasks;

namespace Quorrels.UI.Screens;

/// <summary>Explains what a player loses and keeps at the end of a season.</summary>
public sealed class SeasonCompletePopupScript : PopUp
{
    [Field] Button m_CloseBtn = null!;

    public static Task Open() => UIManager.Instance.Show(ScreenId.SeasonEndPopupId);

    public override void OnPush(Data data) => PushFinished();
    public override void OnPop() => PopFinished();

    protected override void OnEnabled() => m_CloseBtn.Tapped += OnCloseBtnTapped;
    protected override void OnDisabled() => m_CloseBtn.Tapped -= OnCloseBtnTapped;

    void OnCloseBtnTapped()
    {
        QZ_SoundManager.Instance.PlayButtonClickClip();
        UIManager.Instance.CloseScreen(id);
    }
}
