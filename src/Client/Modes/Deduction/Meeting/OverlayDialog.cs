using System.Globalization;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>Overlay on which a painting drops in, to announce a kill, a reported body, an emergency meeting or a capture.</summary>
public sealed class OverlayDialog : PopUp
{
    public enum OverlayType { None, Killed, Emergency, Reported, Capture }

    const float kFallTime = 0.3f, kHiddenHeight = 1000, kRiseTime = 0.2f, kTextFadeTime = 0.25f, kKillTextDelay = 1.1f, kSwingAngle = 5;
    const float kSwingTime = 4 * kFallTime;
    const int kNameLength = 14;

    [Field] OverlayType DialogType;
    [Field] Node mPainting = null!;
    [Field] Skeleton PlayerGraphic = null!;
    [Field] Skeleton? OtherPlayerGraphic;
    [Field] PetUIController? PlayerPetGraphic;
    [Field] Label PlayerNameTxt = null!;
    [Field] FadeGroup mTxtCanvasGroup = null!;
    [Field] PlayerIcon mWho = null!;
    [Field] Node? mBurst;
    [Field] string mSound = "";

    Vector2 mRestPosition;
    float mTilt;

    protected override bool StopsPlayers => true;

    static GameManager Game => GameManager.GetInstance();

    /// <param name="victimPlayer">The player who was killed, found dead or captured; for an emergency meeting, the one who has called it.</param>
    /// <param name="killer">The player who has killed, reported or captured the other; null for an emergency meeting.</param>
    public static void ShowOverlayFor(PopUp.Id id, Player? victimPlayer, Player? killer, float time)
    {
        QZ_InGameUIManager.ClosePopupsForOverlay();
        UIManager.Instance.QueuePush(id, new() { ["inPlayer"] = victimPlayer?.Id, ["otherPlayer"] = killer?.Id, ["time"] = time });
    }

    public override void OnSetup()
    {
        mRestPosition = mPainting.Rect!.Position;
        mTilt = mPainting.Angle;
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        ShowOverlay(Who(data.Get<string>("inPlayer")), Who(data.Get<string>("otherPlayer")), data.Get<float>("time"));

        static Player? Who(string? id) => Game.GameData.GetPlayerById(id ?? "");
    }

    public override void OnPop() => PopFinished();

    protected override void OnDisabled() => Game.ReleaseMe(this);

    /// <param name="inPlayer">The victim or, for an emergency meeting, the player who has called it.</param>
    /// <param name="otherPlayer">The player who has killed, reported or captured the victim; null for an emergency meeting.</param>
    public void ShowOverlay(Player? inPlayer, Player? otherPlayer, float autoCloseTime)
    {
        Game.HoldMe(this);
        QZPopUpManager.Instance?.HideEmoteWheel();
        if (autoCloseTime > 0) Schedule(CloseOverlay, autoCloseTime);
        if (mSound.Length > 0) QZ_SoundManager.Instance.PlayAudioClip(mSound);
        // The caller of the emergency meeting, or the player who has killed, captured or reported the other one.
        var actor = DialogType == OverlayType.Emergency ? inPlayer : otherPlayer;
        string words = DialogType switch
        {
            OverlayType.Killed => QZ_UI_Screen_Strings.KILLED_YOU_DESC,
            OverlayType.Emergency => QZ_UI_Screen_Strings.EMERGENCY_MEETING_CALLER,
            OverlayType.Capture => QZ_UI_Screen_Strings.CAPTURE_DESC,
            _ => QZ_UI_Screen_Strings.BODY_REPORTED_DESC,
        };
        PlayerNameTxt.Text = actor is null ? "" : string.Format(CultureInfo.InvariantCulture, words, ClassicLooks.NameOf(actor, kNameLength));
        mTxtCanvasGroup.Alpha = 0;
        if (actor != null) mTxtCanvasGroup.FadeTo(1, kTextFadeTime).After(DialogType == OverlayType.Killed ? kKillTextDelay : kFallTime);
        mWho.SetPlayerColor(ClassicFigure.ColorOf(actor));
        if (DialogType == OverlayType.Killed) PlayerPetGraphic?.ShowPetOf(inPlayer, "sad");
        else PlayerPetGraphic?.ShowPetOf(actor, "angry");
        PlayScene(inPlayer, otherPlayer);
    }

    void PlayScene(Player? inPlayer, Player? otherPlayer)
    {
        switch (DialogType)
        {
            case OverlayType.Killed:
                PlayerGraphic.Show(inPlayer, "death", loop: false).Forget();
                OtherPlayerGraphic?.Play(track: 0, "devil_kill", loop: false);
                break;
            case OverlayType.Emergency: PlayerGraphic.Show(inPlayer, "emergency_meeting").Forget(); break;
            case OverlayType.Reported:
                PlayerGraphic.Show(inPlayer, "killed_head", loop: false).Forget();
                OtherPlayerGraphic?.Show(otherPlayer, "report").Forget();
                break;
            case OverlayType.Capture:
                Dress(PlayerGraphic, inPlayer, "robber_captured", "captured_idle");
                Dress(OtherPlayerGraphic, otherPlayer, "skin_police", "idle");
                break;
        }
        if (mBurst == null) return;
        mBurst.Scale = Vector2.Zero;
        mBurst.ScaleTo(1, 1, kFallTime).After(kFallTime).With(Ease.OutBack);
    }

    static void Dress(Skeleton? figure, Player? player, string skin, string clip)
    {
        if (figure == null || player is null) return;
        AvatarManager.Instance.SetCustomColorAndSkin(figure, player, skin);
        figure.Play(track: 0, clip, loop: true);
    }

    protected override void Appear()
    {
        base.Appear();
        // The screen may have been closed while its images loaded.
        if (Node.IsAlive()) Fall();
    }

    void Fall()
    {
        mPainting.Rect!.Position = mRestPosition with { Y = mRestPosition.Y + kHiddenHeight };
        mPainting.Angle = mTilt + kSwingAngle;
        mPainting.Rect.SlideTo(x: null, mRestPosition.Y, kFallTime).With(Ease.OutBack);
        mPainting.TurnTo(mTilt, kSwingTime).With(Ease.OutElastic);
    }

    public void CloseOverlay() => mPainting.Rect!.SlideTo(x: null, mRestPosition.Y + kHiddenHeight, kRiseTime).OnEnd(() => UIManager.Instance.CloseScreen(id));
}
