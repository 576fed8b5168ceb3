using System.Collections;
using System.Text.RegularExpressions;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>
/// Shows the result of a vote as a text, after an animation in which the ejected player, if any, flies out of the window or falls through a trapdoor. In the
/// prison, <see cref="EjectScreenPrisionMap"/> plays another animation.
/// </summary>
public sealed partial class EjectScreen : PopUp
{
    const float kFadeInTime = 0.3f, kFadeOutTime = 0.4f, kMaxDarkTime = 2, kStartDelay = 0.8f, kLeverTime = 0.5f, kEndDelay = 0.5f;

    /// <summary>Seconds for each letter.</summary>
    const float mTypingSpeed = 0.05f, kFastTypingSpeed = 1 / 30f;

    /// <summary>Number of letters from which a text is typed faster.</summary>
    const int kLongTextLength = 77;

    [Field] Node mMansionMapEject = null!, mPrisionMapEject = null!;
    [Field] Skeleton ReportedPlayerSpine = null!, ReportedPlayerPlatformSpine = null!, EjectedPlayerSpine = null!, CommonSpine = null!;
    [Field] PetUIController ReportedPlayerPetSpine = null!, EjectedPlayerPetSpine = null!;
    [Field] Label EjectedInfo = null!;
    [Field] Node mBoard = null!;
    [Field] FadeGroup mCanvasGrp = null!;
    [Field] Image mDark = null!;
    [Field] Sound mPlayerFallClip = null!;

    string mEjectInfoTxt = "";
    Player? EjectedPlayer;

    static GameManager Game => GameManager.GetInstance();

    /// <summary>True once the screen is visible. The animation waits for it.</summary>
    public bool IsSeen { get; private set; }

    /// <param name="time">Seconds until the screen has faded to black.</param>
    public static void Open(Player? caller, Player? ejected, string text, float time, Action opened) =>
        UIManager.Instance.QueuePush(ScreenId.EjectScreenId, new() { ["repPly"] = caller?.Id, ["ejecPly"] = ejected?.Id, ["txt"] = text, ["time"] = time },
            callback: _ => opened());

    public override void OnPush(Data data)
    {
        ShowUI(Who(data.Get<string>("repPly")), Who(data.Get<string>("ejecPly")), data.Get<string>("txt") ?? "", data.Get<float>("time"));
        PushFinished();

        static Player? Who(string? id) => Game.GameData.GetPlayerById(id ?? "");
    }

    protected override void Appear()
    {
        base.Appear();
        IsSeen = true;
        mCanvasGrp.FadeTo(1, kFadeInTime);
    }

    public override void OnPop()
    {
        // The last frame stays visible while the images for the next one are loading.
        Renderer.HoldUntilWhole();
        PopFinished();
    }

    protected override void OnDisabled() => Game.ReleaseMe(this);

    /// <param name="reportedPlayer">The player who has called the meeting.</param>
    public void ShowUI(Player? reportedPlayer, Player? ejectedPlayer, string ejectedText, float autoCloseTime)
    {
        Game.HoldMe(this); // the local player stands still until ReleaseMe
        mEjectInfoTxt = ejectedText;
        EjectedPlayer = ejectedPlayer;
        EjectedInfo.Text = "";
        // Not 0, since the images of an invisible screen wouldn't be loaded.
        mCanvasGrp.Alpha = 0.1f;
        bool isPrison = Game.GameData.Map == GameMap.PRISON;
        mMansionMapEject.Active = !isPrison;
        mPrisionMapEject.Active = isPrison;
        mBoard.Active = false;
        if (isPrison) mPrisionMapEject.Get<EjectScreenPrisionMap>()?.InitailizePrisionEjectScreen(reportedPlayer, ejectedPlayer, DisplayEjectedPlayerInfo);
        else Run(ShowUIAnimation(reportedPlayer));
        Schedule(CloseUI, MathF.Max(0, autoCloseTime - kFadeOutTime));
    }

    IEnumerator ShowUIAnimation(Player? reportedPlayer)
    {
        bool isCallerEjected = EjectedPlayer != null && EjectedPlayer.Id == reportedPlayer?.Id;
        // The caller falls through a trapdoor. Anybody else stands beside the caller, and flies out of the window.
        var otherEjected = isCallerEjected ? null : EjectedPlayer;
        EjectedPlayerSpine.Node.Active = CommonSpine.Node.Active = false;
        ReportedPlayerPlatformSpine.Play(track: 0, "self_eject_close_idle", loop: false);
        ReportedPlayerSpine.Node.Active = reportedPlayer != null;
        ReportedPlayerPetSpine.ShowPetOf(reportedPlayer, "idle");
        EjectedPlayerPetSpine.ShowPetOf(otherEjected, "idle");
        if (reportedPlayer != null) yield return ReportedPlayerSpine.Show(reportedPlayer, "idle");
        if (otherEjected != null)
        {
            EjectedPlayerSpine.Node.Active = true;
            yield return EjectedPlayerSpine.Show(otherEjected, "out_screen2");
        }
        yield return Wait.Until(() => IsSeen);
        yield return Wait.Seconds(kStartDelay);
        if (reportedPlayer != null)
        {
            // The caller pulls the lever only if somebody is ejected.
            var lever = ReportedPlayerSpine.Play(track: 0, EjectedPlayer is null ? "out_sreen_liver_idle" : "out_sreen_liver_idle3", loop: false);
            if (isCallerEjected) yield return Wait.Until(() => lever.IsComplete);
            else yield return Wait.Seconds(kLeverTime);
        }
        yield return CheckForSelfEjection(isCallerEjected);
        if (otherEjected != null) yield return LeaveByWindow();
        DisplayEjectedPlayerInfo();
    }

    /// <summary>Plays the animation in which a spring throws the ejected player out of the window.</summary>
    IEnumerator LeaveByWindow()
    {
        CommonSpine.Node.Active = true;
        var spring = CommonSpine.Play(track: 0, "out_screen", loop: false);
        var flight = EjectedPlayerSpine.Play(track: 0, "out_screen", loop: false);
        EjectedPlayerPetSpine.PlayPetAnimation("sad", loop: true);
        QZ_SoundManager.Instance.PlayAudioClip(mPlayerFallClip);
        yield return Wait.Until(() => flight.IsComplete && spring.IsComplete);
        EjectedPlayerSpine.Node.Active = false;
        yield return Wait.Seconds(kEndDelay);
    }

    /// <summary>Drops the caller of the meeting through the trapdoor if they were ejected. If it was somebody else, the caller's pet cheers.</summary>
    IEnumerator CheckForSelfEjection(bool isCallerEjected)
    {
        if (!isCallerEjected)
        {
            if (EjectedPlayer != null) ReportedPlayerPetSpine.PlayPetAnimation("happy", loop: true);
            yield break;
        }
        ReportedPlayerPlatformSpine.Play(track: 0, "self_eject_open", loop: false);
        QZ_SoundManager.Instance.PlayAudioClip(mPlayerFallClip);
        var fall = ReportedPlayerSpine.Play(track: 0, "self_eject", loop: false);
        yield return Wait.Until(() => fall.IsComplete);
        ReportedPlayerSpine.Node.Active = false;
        var door = ReportedPlayerPlatformSpine.Play(track: 0, "self_eject_close", loop: false);
        yield return Wait.Until(() => door.IsComplete);
        ReportedPlayerPetSpine.PlayPetAnimation("sad", loop: true);
    }

    public void DisplayEjectedPlayerInfo()
    {
        mBoard.Active = true;
        mBoard.Scale = new(0.7f);
        mBoard.ScaleTo(1, 1, kFadeInTime).With(Ease.OutBack);
        ShowEjectedPlayerInfo(mEjectInfoTxt);
    }

    /// <summary>Types the text letter by letter, long texts faster.</summary>
    void ShowEjectedPlayerInfo(string ejectedText)
    {
        float timePerLetter = ejectedText.Length < kLongTextLength ? mTypingSpeed : kFastTypingSpeed;
        EjectedInfo.TypeTo(Colored(ejectedText), ejectedText.Length * timePerLetter);
    }

    /// <summary>Colours the words between vertical bars: light blue if they begin with "s", as in "sweet pumble", otherwise red.</summary>
    public static string Colored(string text) => Marked().Replace(text, match =>
    {
        string words = match.Groups[1].Value;
        string color = words.StartsWith("s", StringComparison.OrdinalIgnoreCase) ? "#7FE6FF" : "#FF5A6E";
        return $"<color={color}>{words}</color>";
    });

    /// <summary>Fades to black. If the match doesn't close the screen soon after that, the screen closes by itself.</summary>
    public void CloseUI()
    {
        mDark.FadeTo(1, kFadeOutTime).OnEnd(OnDark);

        void OnDark()
        {
            QZ_GameEventHandler.Instance().TriggerOnEjectScreenClosed(isMainPlayerEjected: EjectedPlayer is { IsMe: true });
            Schedule(CloseScreen, kMaxDarkTime);
        }

        static void CloseScreen() => UIManager.Instance.CloseScreen(ScreenId.EjectScreenId, playAnimation: false);
    }

    [GeneratedRegex(@"\|([^|]+)\|")] private static partial Regex Marked();
}
