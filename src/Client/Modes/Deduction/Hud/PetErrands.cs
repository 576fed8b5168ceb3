using System.Collections;
using System.Globalization;
using Protocol.Rooms;
using QZ_MiniTasks;
using Tarsel.Analytics;

namespace Client;

/// <summary>What the local player's pet does in a match: a power that a button activates, and some of the player's tasks.</summary>
public sealed class PetErrands : Component
{
    const float kCooldownTolerance = 0.04f, kMessageTime = 5, kExplainDelay = 9;

    /// <summary>Storage key for a list that contains the id of the match once for each task that the pet has done in it.</summary>
    const string kDoneTasksKey = "PetTasksDone";

    /// <summary>Storage key for the number of matches in which the button was explained. Pressing the button ends the explanations.</summary>
    const string kExplainedKey = "PetPowerTold";
    const int kMaxExplanations = 3;

    [Field] Button PetPowerUI = null!;
    [Field] Node mKey = null!;
    [Field] Node powerCount = null!;
    [Field] Label mSeconds = null!;

    Routine? petTaskCoroutine;
    string? mPetId;
    PetData? petData;
    int mShownSeconds = -1;

    /// <summary>Seconds for which the power has been ready while no message was shown. After <see cref="kExplainDelay"/>, the button is explained.</summary>
    float mReadyTime;

    /// <summary>True once the explanation of the button was due in this match. It isn't shown if the player has already seen it in enough matches.</summary>
    bool mIsExplanationOver;

    public static PetErrands? Instance { get; private set; }

    /// <summary>Id of the task that the pet is doing; empty for none.</summary>
    public string CurrentPetTaskId { get; private set; } = "";

    /// <summary>Number of tasks that the pet can still do in this match.</summary>
    public int petAutoTaskCount { get; private set; }

    static GameManager Game => GameManager.GetInstance();
    static Player? Me => Game.GameData.GetMyPlayer();
    static IPetManager? Pets => Game.PlayerPetManager;
    static PlayerController? Figure => Game.GetMyClassicFigure() as PlayerController;
    static PetController? Companion => Figure?.petController;
    static bool IsOn => Game.GameData.Game?.GameStatus == GameStatus.IN_PROGRESS;

    /// <summary>Number of tasks that the pet has done in this match. It is stored, since players may restart the client during a match.</summary>
    static int TasksDoneInThisMatch
    {
        get => (LocalStorage.Instance.GetStringArray(kDoneTasksKey) ?? []).Count(match => match == Game.GameData.GetMatchId());
        // Tasks of earlier matches are forgotten.
        set => LocalStorage.Instance.SetStringArray(kDoneTasksKey, [.. Enumerable.Repeat(Game.GameData.GetMatchId(), value)]);
    }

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
        string? petId = me.Avatar?.Pet;
        if (petId != mPetId) UpdatePetPowerInfo(petId);
        bool isInterrupted = !me.IsAlive || !IsOn || MazeManagerScript.IsInRace;
        if (CurrentPetTaskId != "" && isInterrupted) StopPetTaskCoroutine(updatePetPos: MazeManagerScript.IsInRace);
        bool isButtonShown = me is { IsSpectator: false, IsAlive: true } && PowerTime(me) > 0 && !MazeManagerScript.IsInRace;
        EnablePetPowerButton(isButtonShown);
        // Despite its similar name, this updates the look of the button and whether it can be pressed.
        if (isButtonShown) EnablePetPowerUpButton(me);
    }

    /// <summary>Shows or hides the button.</summary>
    void EnablePetPowerButton(bool value) => PetPowerUI.Node.Active = value;

    /// <summary>
    /// Asks whether the player or the pet shall do a task, or says that the pet is already doing it. Returns false if the pet can't do the task now.
    /// </summary>
    /// <param name="byHand">Called if the player wants to do the task.</param>
    public bool Offer(string sTaskId, Action byHand)
    {
        if (petData == null || Me is not { IsAlive: true, IsDevil: false }) return false;
        bool isPetBusy = CurrentPetTaskId != "";
        if (isPetBusy && CurrentPetTaskId == sTaskId)
        {
            Tell("Your Pet {0} Is Doing This Task");
            return true;
        }
        if (isPetBusy || petAutoTaskCount < 1) return false;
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
        // Despite its name, GetPetTaskTime returns a number of tasks for this power.
        int maxTasks = (int)GetPetTaskTime(PetPowerType.AutoTaskCount);
        petAutoTaskCount = maxTasks - TasksDoneInThisMatch;
        // The button must be drawn anew, with the icon of this pet.
        mShownSeconds = -1;
    }

    /// <summary>Strength of a pet power in this mode: seconds, or a number of uses.</summary>
    float GetPetTaskTime(PetPowerType type) => Pets?.GetPetPowerUpBasedOnType(type, petData, Game.Mode) ?? 0;

    ActivePetPower PowerOf(Player me) => Pets?.GetActivePowerType(petData, me.IsDevil) ?? ActivePetPower.None;

    /// <summary>Seconds for which the pet's power lasts; 0 if the pet has none.</summary>
    float PowerTime(Player me)
    {
        bool isSpeed = PowerOf(me) == ActivePetPower.Speed;
        if (me.IsDevil) return GetPetTaskTime(isSpeed ? PetPowerType.DevilSpeedTime : PetPowerType.DevilKill);
        return GetPetTaskTime(isSpeed ? PetPowerType.PumbleSpeedTime : PetPowerType.Shield);
    }

    /// <summary>Seconds that the pet's power needs to recharge after it has ended.</summary>
    float CooldownTime(Player me)
    {
        bool isSpeed = PowerOf(me) == ActivePetPower.Speed;
        if (me.IsDevil) return GetPetTaskTime(isSpeed ? PetPowerType.DevilSpeedCoolDownTime : PetPowerType.DevilKillCoolDown);
        return GetPetTaskTime(isSpeed ? PetPowerType.PumbleSpeedCoolDownTime : PetPowerType.ShieldCoolDown);
    }

    static float ActiveTimeLeft(Player me) => me.TimeLeftForTimerType(TimerType.PET_POWER_TIMER) ?? 0;
    static float CooldownLeft(Player me) => me.TimeLeftForTimerType(TimerType.PET_POWER_COOLDOWN_TIMER) ?? 0;

    /// <summary>Whether the power has recharged and would be of use now.</summary>
    bool PetHasActivePower(Player me)
    {
        bool isPetPowerCoolDown = CooldownLeft(me) > 0;
        if (PowerTime(me) <= 0 || isPetPowerCoolDown || ActiveTimeLeft(me) > 0) return false;
        return !me.IsCaptured && Figure?.IsPowerUseful(PowerOf(me)) == true;
    }

    /// <summary>Updates the look of the button and whether it can be pressed, and explains it if necessary.</summary>
    void EnablePetPowerUpButton(Player me)
    {
        float active = ActiveTimeLeft(me), cooldown = CooldownLeft(me);
        // The server also refuses the power until the devil may kill again.
        bool isKillOnCooldown = (me.TimeLeftForTimerType(TimerType.KILL_COOLDOWN) ?? 0) > kCooldownTolerance;
        // Despite its name, PetHasActivePower is false while the power is active.
        bool canActivate = PetHasActivePower(me);
        bool isReady = canActivate && !isKillOnCooldown;
        // The button stays enabled while the power is active, as it would be grey instead of green otherwise.
        PetPowerUI.Interactable = isReady || active > 0;
        PetPowerUI.Style = active > 0 ? "good" : "menu";
        powerCount.Active = mKey.Active = isReady;
        if (isReady) Explain(me);
        int seconds = (int)MathF.Ceiling(Math.Max(active, cooldown));
        if (seconds == mShownSeconds) return;
        mShownSeconds = seconds;
        mSeconds.Text = seconds > 0 ? seconds.ToString(CultureInfo.InvariantCulture) : "";
        PetPowerUI.Icon = seconds > 0 ? null : IconManager.Instance.GetIconSprite(petData?.Name);
    }

    /// <summary>Explains the button once the power has been ready for some time without other messages. Happens at most once in a match.</summary>
    void Explain(Player me)
    {
        if (mIsExplanationOver || !IsOn || InGameManager.Instance is not { IsMessageShown: false }) return;
        mReadyTime += Clock.Delta;
        if (mReadyTime <= kExplainDelay) return;
        mIsExplanationOver = true;
        int explanations = LocalStorage.Instance.GetInt(kExplainedKey);
        if (explanations >= kMaxExplanations) return;
        LocalStorage.Instance.SetInt(kExplainedKey, explanations + 1);
        TellPower(me, runs: "PET_RUNS", hunts: "PET_HUNTS", shields: "PET_SHIELDS");
    }

    void TellPower(Player me, string runs, string hunts, string shields)
    {
        string term = me.IsDevil ? hunts : shields;
        if (PowerOf(me) == ActivePetPower.Speed) term = runs;
        InGameManager.Instance?.InitConsoleMessage(ScriptLocalization.Format(term, (int)PowerTime(me)), showDelay: 0, kMessageTime);
    }

    void OnPetsPowerUpTap()
    {
        if (Me is not { IsAlive: true } me || Pets is not { } pets || ActiveTimeLeft(me) > 0) return;
        LocalStorage.Instance.SetInt(kExplainedKey, kMaxExplanations);
        QZPopUpManager.Instance?.HideEmoteWheel();
        ActivePetPowerUp(me, pets);
    }

    void ActivePetPowerUp(Player me, IPetManager pets)
    {
        var type = PowerOf(me);
        Game.SFS.SendPetPowerData(me.Id, PowerTime(me), CooldownTime(me), (int)type);
        pets.DataTracker.OnPetPowerUsed(type);
        Companion?.PlayBarkAnim(isLong: true);
        TellPower(me, runs: "PET_RUNS_NOW", hunts: "PET_HUNTS_NOW", shields: "PET_SHIELDS_NOW");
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
        TasksDoneInThisMatch++;
        QZGameAnalyticsDataHandler.Instance.PetTaskCompleted++;
        Game.SFS.CompleteTask(sTaskId);
        Game.SFS.RelayPetDoingTask(false);
        CurrentPetTaskId = "";
        Tell("Your Pet {0} Completed His Task");
        Pets!.DataTracker.OnPetTaskCompletionEnabled();
        Companion?.ReSetPos();
        Companion?.PlayHappyAnim(isLong: true);
    }

    /// <param name="updatePetPos">True if the player has been moved elsewhere, so that the pet has to follow.</param>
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
        InGameManager.Instance?.InitConsoleMessage(ScriptLocalization.Format(term, Label.Escape(name)), showDelay: 0, kMessageTime);
    }
}
