using System.Collections;
using System.Globalization;
using Protocol.Rooms;
using QZ_MiniTasks;
using Tarsel.Analytics;

namespace Client;

/// <summary>What my pet does for me in a match: its power at a button, and some of my tasks.</summary>
public sealed class PetErrands : Component
{
    const float kSoon = 0.04f, kMessage = 5, kTellsAfter = 9;

    /// <summary>Names the match once for each task that a pet has done there: whoever comes back may have started the game anew.</summary>
    const string kDone = "PetTasksDone";

    /// <summary>In so many matches a player hears what the button does; who has pressed it knows.</summary>
    const string kTold = "PetPowerTold";
    const int kTimesTold = 3;

    [Field] Button PetPowerUI = null!;
    [Field] Node mKey = null!;
    [Field] Node powerCount = null!;
    [Field] Label mSeconds = null!;

    Routine? petTaskCoroutine;
    string? mPetId;
    PetData? petData;
    int mShown = -1;
    float mReadyFor;

    public static PetErrands? Instance { get; private set; }

    /// <summary>What my pet is busy with.</summary>
    public string CurrentPetTaskId { get; private set; } = "";

    /// <summary>So many tasks it still does in this match.</summary>
    public int petAutoTaskCount { get; private set; }

    static GameManager Game => GameManager.GetInstance();
    static Player? Me => Game.GameData.GetMyPlayer();
    static IPetManager? Pets => Game.PlayerPetManager;
    static PlayerController? Figure => Game.GetMyClassicFigure() as PlayerController;
    static PetController? Companion => Figure?.petController;
    static string[] DoneInThisMatch =>
        Array.FindAll(LocalStorage.Instance.GetStringArray(kDone) ?? [], match => match == Game.GameData.GetMatchId());
    static bool IsOn => Game.GameData.Game?.GameStatus == GameStatus.IN_PROGRESS;

    protected override void OnCreated()
    {
        Instance = this;
        PetPowerUI.Tapped += OnPetsPowerUpTap;
        PetPowerUI.Node.Active = false;
    }

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    protected override void OnFrame()
    {
        if (Me is not { } me) return;
        if (me.Avatar?.Pet is var worn && worn != mPetId) UpdatePetPowerInfo(worn);
        if (CurrentPetTaskId != "" && (!me.IsAlive || !IsOn || MazeManagerScript.IsMine)) StopPetTaskCoroutine(updatePetPos: MazeManagerScript.IsMine);
        bool isThere = me is { IsSpectator: false, IsAlive: true } && PowerTime(me) > 0 && !MazeManagerScript.IsMine;
        EnablePetPowerButton(isThere);
        if (isThere) EnablePetPowerUpButton(me);
    }

    void EnablePetPowerButton(bool value) => PetPowerUI.Node.Active = value;

    /// <summary>Asks who does it; false when the pet has nothing to do with it.</summary>
    /// <param name="byHand">Begins the task as if there was no pet.</param>
    public bool Offer(string sTaskId, Action byHand)
    {
        if (petData == null || Me is not { IsAlive: true, IsDevil: false }) return false;
        if (CurrentPetTaskId != "")
        {
            if (CurrentPetTaskId == sTaskId) Tell("Your Pet {0} Is Doing This Task");
            return CurrentPetTaskId == sTaskId;
        }
        if (petAutoTaskCount < 1) return false;
        TaskSelectionScript.Open(petData, isPet =>
        {
            if (!isPet) byHand();
            else if (IsOn && Me is { IsAlive: true }) petTaskCoroutine = Run(PetTaskCoroutine(sTaskId));
        });
        return true;
    }

    void UpdatePetPowerInfo(string? id)
    {
        mPetId = id;
        petData = Pets?.GetPet(id);
        petAutoTaskCount = (int)GetPetTaskTime(PetPowerType.AutoTaskCount) - DoneInThisMatch.Length;
        mShown = -1;
    }

    /// <summary>How long, or how often, my pet can do that in this mode.</summary>
    float GetPetTaskTime(PetPowerType type) => Pets?.GetPetPowerUpBasedOnType(type, petData, Game.Mode) ?? 0;

    ActivePetPower PowerOf(Player me) => Pets?.GetActivePowerType(petData, me.IsDevil) ?? ActivePetPower.None;

    float PowerTime(Player me) => GetPetTaskTime(PowerOf(me) switch
    {
        ActivePetPower.Speed => me.IsDevil ? PetPowerType.DevilSpeedTime : PetPowerType.PumbleSpeedTime,
        _ => me.IsDevil ? PetPowerType.DevilKill : PetPowerType.Shield,
    });

    static float IsActiveFor(Player me) => me.TimeLeftForTimerType(TimerType.PET_POWER_TIMER) ?? 0;
    static float RestsFor(Player me) => me.TimeLeftForTimerType(TimerType.PET_POWER_COOLDOWN_TIMER) ?? 0;

    /// <summary>It could help me this very moment.</summary>
    bool PetHasActivePower(Player me)
    {
        bool isPetPowerCoolDown = RestsFor(me) > 0;
        return PowerTime(me) > 0 && !isPetPowerCoolDown && IsActiveFor(me) <= 0 && !me.IsCaptured && Figure?.HasUseOf(PowerOf(me)) == true;
    }

    void EnablePetPowerUpButton(Player me)
    {
        float active = IsActiveFor(me), rests = RestsFor(me);
        bool isReady = PetHasActivePower(me) && (me.TimeLeftForTimerType(TimerType.KILL_COOLDOWN) ?? 0) <= kSoon;
        // green while it works: a button that is switched off would be grey
        PetPowerUI.Interactable = isReady || active > 0;
        PetPowerUI.Style = active > 0 ? "good" : "menu";
        powerCount.Active = mKey.Active = isReady;
        if (isReady) Explain(me);
        int seconds = (int)MathF.Ceiling(Math.Max(active, rests));
        if (seconds == mShown) return;
        mShown = seconds;
        mSeconds.Text = seconds > 0 ? seconds.ToString(CultureInfo.InvariantCulture) : "";
        PetPowerUI.Icon = seconds > 0 ? null : IconManager.Instance.GetIconSprite(petData?.Name);
    }

    /// <summary>Before he needs it, and when nothing else is to be read.</summary>
    void Explain(Player me)
    {
        if (mReadyFor > kTellsAfter || !IsOn) return;
        mReadyFor += InGameManager.Instance is { IsSpeaking: false } ? Clock.Delta : 0;
        if (mReadyFor <= kTellsAfter || LocalStorage.Instance.GetInt(kTold) is var told && told >= kTimesTold) return;
        LocalStorage.Instance.SetInt(kTold, told + 1);
        TellPower(me, "PET_RUNS", "PET_HUNTS", "PET_SHIELDS");
    }

    void TellPower(Player me, string runs, string hunts, string shields)
    {
        string term = PowerOf(me) == ActivePetPower.Speed ? runs : me.IsDevil ? hunts : shields;
        InGameManager.Instance?.InitConsoleMessage(ScriptLocalization.Format(term, (int)PowerTime(me)), 0, kMessage);
    }

    void OnPetsPowerUpTap()
    {
        if (Me is not { IsAlive: true } me || Pets is not { } pets || IsActiveFor(me) > 0) return;
        LocalStorage.Instance.SetInt(kTold, kTimesTold);
        QZPopUpManager.Instance?.HideEmoteWheel();
        ActivePetPowerUp(me, pets);
    }

    void ActivePetPowerUp(Player me, IPetManager pets)
    {
        var type = PowerOf(me);
        float rest = type == ActivePetPower.Speed
            ? GetPetTaskTime(me.IsDevil ? PetPowerType.DevilSpeedCoolDownTime : PetPowerType.PumbleSpeedCoolDownTime)
            : GetPetTaskTime(me.IsDevil ? PetPowerType.DevilKillCoolDown : PetPowerType.ShieldCoolDown);
        Game.SFS.SendPetPowerData(me.Id, PowerTime(me), rest, (int)type);
        pets.DataTracker.OnPetPowerUsed(type);
        Companion?.PlayBarkAnim(isLong: true);
        TellPower(me, "PET_RUNS_NOW", "PET_HUNTS_NOW", "PET_SHIELDS_NOW");
    }

    IEnumerator PetTaskCoroutine(string sTaskId)
    {
        CurrentPetTaskId = sTaskId;
        Tell("Your Pet {0} Started This Task");
        Game.SFS.RelayPetDoingTask(true);
        Game.SFS.StartTask(sTaskId);
        float time = GetPetTaskTime(PetPowerType.AutoTaskTime);
        Companion?.FillPetTaskBar(time);
        yield return Wait.Seconds(time);
        petAutoTaskCount--;
        LocalStorage.Instance.SetStringArray(kDone, [.. DoneInThisMatch, Game.GameData.GetMatchId()]);
        QZGameAnalyticsDataHandler.Instance.PetTaskCompleted++;
        Game.SFS.CompleteTask(sTaskId);
        Game.SFS.RelayPetDoingTask(false);
        CurrentPetTaskId = "";
        Tell("Your Pet {0} Completed His Task");
        Pets!.DataTracker.OnPetTaskCompletionEnabled();
        Companion?.ReSetPos();
        Companion?.PlayHappyAnim(isLong: true);
    }

    /// <param name="updatePetPos">I am somewhere else now, and it comes along.</param>
    void StopPetTaskCoroutine(bool updatePetPos)
    {
        Stop(petTaskCoroutine);
        Game.SFS.FailTask(CurrentPetTaskId);
        Game.SFS.RelayPetDoingTask(false);
        CurrentPetTaskId = "";
        Companion?.DisablePetProgression();
        if (updatePetPos) Companion?.ReSetPos();
    }

    void Tell(string term)
    {
        string name = Pets?.GetPlayerPetDetails(petData!.Id)?.data?.name ?? "";
        InGameManager.Instance?.InitConsoleMessage(ScriptLocalization.Format(term, Label.Escape(name)), 0, kMessage);
    }
}
