/*
 * Each push restarts a bar that fills by time alone. It doesn't follow how many players have
 * joined, and reaching its end closes nothing: the screen goes away only through a call such as
 * ClosedButtonOnTap.
 */
namespace Client;

/// <summary>A progress bar for the time while a match waits for players. Nothing opens it at present.</summary>
public sealed class EventLoadingScreen : PopUp
{
    /// <summary>
    /// The bar stops at nine tenths, so it never looks complete while the wait goes on.
    /// </summary>
    const float kFillTarget = 0.9f;

    [Field] float loadingTime = 0.5f;
    [Field] Label mLoadingText = null!;
    [Field] Slider m_progressBar = null!;

    public override void OnPush(Data data)
    {
        PushFinished();
        InitializeUI();
    }

    public override void OnPop() => PopFinished();

    public void InitializeUI()
    {
        mLoadingText.Text = QZ_UI_Screen_Strings.WAITING_FOR_PLAYER + "...";
        // Without this, a second push would start from where the bar last stood, for example 0.9,
        // and show no movement.
        ResetProgressSlider();
        FillProgressSlider(kFillTarget, loadingTime, callback: null);
    }

    public void ResetProgressSlider() => m_progressBar.SetSilently(0);

    public void FillProgressSlider(float progress, float duration, Action? callback) =>
        m_progressBar.SlideTo(progress, duration).OnEnd(() => callback?.Invoke());

    public void ClosedButtonOnTap() => UIManager.Instance.CloseScreen(ScreenId.EventLoadingScreenId);
}
