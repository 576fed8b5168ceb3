using Protocol.Rooms;
using QZ.Animation;
using QZ_MiniTasks;
using SR_MiniTasks.CookieCarve;

namespace Client;

/// <summary>An overlay that shows how the local player was eliminated. Base class for the overlays of some rounds.</summary>
public class SRKilledOverlay : PopUp
{
    const float kFadeTime = 0.5f, kTextFadeTime = 0.7f;

    [Field] protected Node FullScreen = null!;
    [Field] protected Skeleton PlayerGraphic = null!;
    [Field] protected Label mHdrText = null!;
    /// <summary>Text with the reason for the elimination; null in overlays that show it in another way.</summary>
    [Field] Label? mLateText;
    [Field] string mClip = "";
    [Field] Sound? mSound;
    /// <summary>Seconds until the sound is played.</summary>
    [Field] float mSoundAfter;
    [Field] CutSceneAnimationController? mCutScene;

    protected static GameManager Game => GameManager.GetInstance();

    /// <param name="time">Seconds until the overlay closes by itself; 0 if it stays open.</param>
    /// <param name="reason">The reason, for rounds with more than one way to be eliminated.</param>
    public static void Open(PopUp.Id id, Player player, float time, LostReason reason) =>
        UIManager.Instance.QueuePush(id, new() { ["ply"] = player, ["time"] = time, ["resn"] = (int)reason });

    public override void OnPush(Data data)
    {
        PushFinished();
        UIManager.Instance.CloseScreen(ScreenId.SettingScreen);
        if (mLateText != null && data.TryGet("resn", out int reason)) mLateText.Text = ((LostReason)reason).Words();
        ShowOverlay(data.Get<Player>("ply")!, data.Get<float>("time"));
    }

    public override void OnPop() => PopFinished();

    protected virtual void ShowOverlay(Player inPlayer, float autoCloseTime)
    {
        Game.PlayerCanvasMode = PlayerCanvasMode.eInGameUI;
        SRInGameManager.DisableEmoteWheelIfOpen();
        var overlay = FullScreen.Get<FadeGroup>()!;
        overlay.Alpha = 0;
        overlay.FadeTo(1, kFadeTime);
        mHdrText.Alpha = 0;
        mHdrText.FadeTo(1, kTextFadeTime).After(kFadeTime);
        Schedule(KillOverlaySoundPlay, mSoundAfter);
        if (mCutScene != null)
        {
            mCutScene.InitCutSceneCharacter(PlayerGraphic.Data!, inPlayer, inPlayer.IsMe, characterCode: "player");
            mCutScene.ResetCutScene();
        }
        else PlayerGraphic.ShowPlain(inPlayer, mClip, loop: false);
        if (autoCloseTime > 0) Schedule(CloseOverlay, autoCloseTime);
    }

    void KillOverlaySoundPlay()
    {
        if (mSound != null) QZ_SoundManager.Instance.PlayAudioClip(mSound);
    }

    public void CloseOverlay()
    {
        Game.PlayerCanvasMode = PlayerCanvasMode.eInGameMap;
        UIManager.Instance.CloseScreen(id);
    }
}
