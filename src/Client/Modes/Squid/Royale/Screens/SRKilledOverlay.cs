using Protocol.Rooms;
using QZ.Animation;
using QZ_MiniTasks;

namespace Client;

/// <summary>A picture of how I dropped out of a round. What moves in it is the round's own.</summary>
public class SRKilledOverlay : PopUp
{
    const float kAppears = 0.5f, kWords = 0.7f;

    [Field] protected Node FullScreen = null!;
    [Field] protected Skeleton PlayerGraphic = null!;
    [Field] protected Label mHdrText = null!;
    [Field] string mClip = "";
    [Field] Sound? mSound;
    [Field] CutSceneAnimationController? mCutScene;

    protected static GameManager Game => GameManager.GetInstance();

    /// <param name="time">Seconds until it closes by itself.</param>
    public static void Open(PopUp.Id id, Player player, float time) => UIManager.Instance.QueuePush(id, new() { ["ply"] = player, ["time"] = time });

    public override void OnPush(Data data)
    {
        PushFinished();
        ShowOverlay(data.Get<Player>("ply")!, data.Get<float>("time"));
    }

    public override void OnPop() => PopFinished();

    protected virtual void ShowOverlay(Player inPlayer, float autoCloseTime)
    {
        Game.PlayerCanvasMode = PlayerCanvasMode.eInGameUI;
        QZPopUpManager.Instance?.HideEmoteWheel();
        var picture = FullScreen.Get<FadeGroup>()!;
        picture.Alpha = 0;
        picture.FadeTo(1, kAppears);
        mHdrText.Alpha = 0;
        mHdrText.FadeTo(1, kWords).After(kAppears);
        if (mSound != null) QZ_SoundManager.Instance.PlayAudioClip(mSound);
        if (mCutScene != null)
        {
            mCutScene.InitCutSceneCharacter(PlayerGraphic.Data!, inPlayer, inPlayer.IsMe, "player");
            mCutScene.ResetCutScene();
        }
        else PlayerGraphic.ShowPlain(inPlayer, mClip, false);
        if (autoCloseTime > 0) Schedule(CloseOverlay, autoCloseTime);
    }

    public void CloseOverlay()
    {
        Game.PlayerCanvasMode = PlayerCanvasMode.eInGameMap;
        UIManager.Instance.CloseScreen(id);
    }
}
