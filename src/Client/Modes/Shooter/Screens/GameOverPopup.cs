using QZ_MiniTasks;

namespace Client;

/// <summary>The banner at the end of a team match, before the winners are shown. It closes other messages and hides the HUD.</summary>
public sealed class GameOverPopup : PopUp
{
    [Field] Node mBanner = null!;
    [Field] Label mMessage = null!;

    public static void Open(string message) => UIManager.Instance.QueuePush(ScreenId.GameOverPopupId, new() { ["msg"] = message });

    public override void OnPush(Data data)
    {
        PushFinished();
        BannerPopUp.CloseAll();
        PWConsoleMessageScript.Instance?.HideConsoleMessage();
        UIManager.Instance.CloseScreen(ScreenId.PumbleWarTargetKilledID, playAnimation: false);
        UIManager.Instance.CloseScreen(ScreenId.IngameOnboardingMsgId, playAnimation: false);
        data.TryGet<string>("msg", out var message);
        mMessage.Text = message ?? "";
        HideUIElements();
        mBanner.Scale = new(2, 2);
        mBanner.ScaleTo(1, 1, 0.25f).With(Ease.OutBack);
        QZ_SoundManager.Instance.PlayAudioClip("Match_Time_Up");
    }

    public override void OnPop() => PopFinished();

    /// <summary>Hides the HUD. It is scaled to nothing instead of disabled, since its components must keep running.</summary>
    static void HideUIElements() => MyPumbleWarsManager.Instance?.Node.Scale = Vector2.Zero;
}
