using System.Collections;
using System.Text.RegularExpressions;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>Who called the meeting pulls the lever; who was voted out leaves through the window, and a line tells what he was.</summary>
public sealed partial class EjectScreen : PopUp
{
    const float kFadesIn = 0.3f, kFadesOut = 0.4f, kPatience = 2, kBegins = 0.8f, kLever = 0.5f, kHolds = 0.5f, mTypingSpeed = 0.05f;
    const int kLong = 77;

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

    /// <summary>Everybody can see it: nothing happens before.</summary>
    public bool IsSeen { get; private set; }

    /// <param name="opened">Called when it covers what lay there.</param>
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
        mCanvasGrp.FadeTo(1, kFadesIn);
    }

    /// <summary>Then the house is seen again, all of it at once.</summary>
    public override void OnPop()
    {
        Renderer.HoldUntilWhole();
        PopFinished();
    }

    protected override void OnDisabled() => Game.ReleaseMe(this);

    public void ShowUI(Player? reportedPlayer, Player? ejectedPlayer, string ejectedText, float autoCloseTime)
    {
        Game.HoldMe(this);
        (mEjectInfoTxt, EjectedPlayer, EjectedInfo.Text, mCanvasGrp.Alpha) = (ejectedText, ejectedPlayer, "", 0.1f);
        bool isPrison = Game.GameData.Map == GameMap.PRISON;
        (mMansionMapEject.Active, mPrisionMapEject.Active, mBoard.Active) = (!isPrison, isPrison, false);
        if (isPrison) mPrisionMapEject.Get<EjectScreenPrisionMap>()?.InitailizePrisionEjectScreen(reportedPlayer, ejectedPlayer, DisplayEjectedPlayerInfo);
        else Run(ShowUIAnimation(reportedPlayer));
        Schedule(CloseUI, MathF.Max(0, autoCloseTime - kFadesOut));
    }

    IEnumerator ShowUIAnimation(Player? reportedPlayer)
    {
        bool isSelf = EjectedPlayer != null && EjectedPlayer.Id == reportedPlayer?.Id;
        EjectedPlayerSpine.Node.Active = CommonSpine.Node.Active = false;
        ReportedPlayerPlatformSpine.Play(0, "self_eject_close_idle", false);
        ReportedPlayerSpine.Node.Active = reportedPlayer != null;
        ReportedPlayerPetSpine.ShowPetOf(reportedPlayer, "idle");
        EjectedPlayerPetSpine.ShowPetOf(isSelf ? null : EjectedPlayer, "idle");
        if (reportedPlayer != null) yield return ReportedPlayerSpine.Show(reportedPlayer, "idle");
        if (EjectedPlayer != null && !isSelf)
        {
            EjectedPlayerSpine.Node.Active = true;
            yield return EjectedPlayerSpine.Show(EjectedPlayer, "out_screen2");
        }
        yield return Wait.Until(() => IsSeen);
        yield return Wait.Seconds(kBegins);
        if (reportedPlayer != null)
        {
            var lever = ReportedPlayerSpine.Play(0, EjectedPlayer is null ? "out_sreen_liver_idle" : "out_sreen_liver_idle3", false);
            if (isSelf) yield return Wait.Until(() => lever.IsComplete);
            else yield return Wait.Seconds(kLever);
        }
        yield return CheckForSelfEjection(isSelf);
        if (EjectedPlayer != null && !isSelf) yield return LeaveByWindow();
        DisplayEjectedPlayerInfo();
    }

    /// <summary>The spring holds its breath for a moment before it throws him.</summary>
    IEnumerator LeaveByWindow()
    {
        CommonSpine.Node.Active = true;
        var spring = CommonSpine.Play(0, "out_screen", false);
        var flight = EjectedPlayerSpine.Play(0, "out_screen", false);
        EjectedPlayerPetSpine.PlayPetAnimation("sad", loop: true);
        QZ_SoundManager.Instance.PlayAudioClip(mPlayerFallClip);
        yield return Wait.Until(() => flight.IsComplete && spring.IsComplete);
        EjectedPlayerSpine.Node.Active = false;
        yield return Wait.Seconds(kHolds);
    }

    /// <summary>Whoever lost the vote that he had called himself stands on the trapdoor already.</summary>
    IEnumerator CheckForSelfEjection(bool isSelf)
    {
        if (!isSelf)
        {
            if (EjectedPlayer != null) ReportedPlayerPetSpine.PlayPetAnimation("happy", loop: true);
            yield break;
        }
        ReportedPlayerPlatformSpine.Play(0, "self_eject_open", false);
        QZ_SoundManager.Instance.PlayAudioClip(mPlayerFallClip);
        var fall = ReportedPlayerSpine.Play(0, "self_eject", false);
        yield return Wait.Until(() => fall.IsComplete);
        ReportedPlayerSpine.Node.Active = false;
        var door = ReportedPlayerPlatformSpine.Play(0, "self_eject_close", false);
        yield return Wait.Until(() => door.IsComplete);
        ReportedPlayerPetSpine.PlayPetAnimation("sad", loop: true);
    }

    public void DisplayEjectedPlayerInfo()
    {
        mBoard.Active = true;
        mBoard.Scale = new(0.7f);
        mBoard.ScaleTo(1, 1, kFadesIn).With(Ease.OutBack);
        ShowEjectedPlayerInfo(mEjectInfoTxt);
    }

    /// <summary>A long story is told faster.</summary>
    void ShowEjectedPlayerInfo(string ejectedText) =>
        EjectedInfo.TypeTo(Colored(ejectedText), ejectedText.Length * (ejectedText.Length < kLong ? mTypingSpeed : 1 / 30f));

    /// <summary>Words between bars are red, or blue when they begin with an s.</summary>
    public static string Colored(string text) => Marked().Replace(text, word =>
        $"<color={(word.Groups[1].Value.StartsWith("s", StringComparison.OrdinalIgnoreCase) ? "#7FE6FF" : "#FF5A6E")}>{word.Groups[1].Value}</color>");

    /// <summary>The light goes out, until the room says that all are back in the house.</summary>
    public void CloseUI() => mDark.FadeTo(1, kFadesOut).OnEnd(() =>
    {
        QZ_GameEventHandler.Instance().TriggerOnEjectScreenClosed(EjectedPlayer is { IsMe: true });
        Schedule(() => UIManager.Instance.CloseScreen(ScreenId.EjectScreenId, false), kPatience);
    });

    [GeneratedRegex(@"\|([^|]+)\|")] private static partial Regex Marked();
}
