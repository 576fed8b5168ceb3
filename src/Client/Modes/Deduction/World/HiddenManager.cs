using Protocol.Rooms;
using QZ_MiniTasks;
using Tarsel.Analytics;

namespace Client;

/// <summary>
/// What the timer for hiding places counts down: nothing, the wait after leaving one (LOCK) or searching one (SEARCH_LOCK), or the time left inside
/// (AUTOEJECT).
/// </summary>
public enum HIDDEN_STATUS { NONE, LOCK, SEARCH_LOCK, AUTOEJECT }

/// <summary>The hiding places of hide-and-seek, and the times for which the local player may hide or has to wait.</summary>
public sealed class HiddenManager : Component
{
    const float kMsPerSecond = 1000, kHintDelay = 5, kWarnBefore = 7;

    /// <summary>
    /// While the player's hiding place is searched, the time for hiding is paused. The pause lasts this many seconds longer than the search, since the room
    /// lets nobody out before the search has ended.
    /// </summary>
    const double kPauseReserve = 0.1;

    [Field] MapView mMap = null!;
    [Field] Template mHide = null!;
    [Field] internal Sound mHiddenInClip = null!, mHiddenOutClip = null!, mHiddenSearchClip = null!;

    readonly List<HiddenScript> listHidden = [];

    /// <summary>The free place that the local player last asked to enter; null once they have entered or left a place.</summary>
    HiddenScript? mRequestedPlace;

    readonly WayGuide mGuide = new();

    /// <summary>True once the player was told that hiding has a time limit, or warned that it is almost over. Each happens once in a match.</summary>
    bool mHasExplainedLimit, mHasWarned;

    public static HiddenManager? Instance { get; private set; }

    public IReadOnlyList<HiddenScript> Places => listHidden;
    public bool isHidden => hiddenAt is not null;
    public string? hiddenAt { get; private set; }
    public HIDDEN_STATUS CurrentStatus { get; private set; }
    /// <summary>Seconds until <see cref="CurrentStatus"/> ends.</summary>
    public float fTime { get; private set; }
    public bool bTumerOn { get; private set; }
    public bool bPauseTimer { get; private set; }

    static GameManager Game => GameManager.GetInstance();
    static HideRules.SearchRules Rules => MatchRules.Of<HideRules>().Search;
    static Player? Me => Game.GameData.GetMyPlayer();

    HiddenScript? Find(int id) => listHidden.Find(place => place.iHiddenId == id);

    protected override void OnCreated() => Instance = this;

    protected override void OnEnabled() => Game.RaiseEvent += OnGameEvent;

    protected override void OnDisabled() => Game.RaiseEvent -= OnGameEvent;

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    /// <summary>Leaves the hiding place when the client is paused.</summary>
    protected override void OnPaused(bool paused)
    {
        if (paused && isHidden) LeaveMyPlace();
    }

    /// <summary>Asks the room to let the local player out of the hiding place.</summary>
    void LeaveMyPlace() => listHidden.Find(place => place.sOccupiedByPlayerId == Me?.Id)?.moveOnComplete();

    /// <summary>Creates as many hiding places as the settings say.</summary>
    protected override void OnFirstFrame()
    {
        if (Game.Mode != GameMode.HIDE_N_SEEK || mMap.Layout is not { } layout) return;
        foreach (var place in layout.Hides.Take(Game.GameData.Game?.GameSettings?.NoOfHideSpots ?? layout.Hides.Length))
        {
            var hide = mHide.Make(Node).Get<HiddenScript>()!;
            listHidden.Add(hide);
            hide.SetUp(place);
            QZGameAnalyticsDataHandler.Instance.InitHideCounter(RoomOf(hide));
            ActionableObjectManager.gameTaskList.Add(hide.Thing);
        }
    }

    static int RoomOf(HiddenScript place) => MapThings.RoomAt(place.trExitLocation)?.eRoomId ?? 0;

    /// <summary>Explains the arrow to the nearest hiding place, if the player still hasn't hidden after a few seconds.</summary>
    public void RemindToHide() => Schedule(() =>
    {
        if (Game.GetMyClassicFigure() is { } figure && RefugeFrom(figure.Node.WorldPosition) is not null) Say("HIDE_NOW");
    }, kHintDelay);

    /// <summary>Position in front of the nearest free hiding place; null if the player can't hide now.</summary>
    public Vector2? RefugeFrom(Vector2 here)
    {
        if (isHidden || CurrentStatus == HIDDEN_STATUS.LOCK || Me is not { IsDevil: false, IsAlive: true, IsSpectator: false }) return null;
        return mGuide.Nearest(here, listHidden.Where(place => place.isEmptyPlace).Select(place => place.trExitLocation));
    }

    /// <summary>Uses a hiding place: a seeker searches it, others enter or leave it.</summary>
    public void Use(HiddenScript place)
    {
        bool mustWait = CurrentStatus is HIDDEN_STATUS.LOCK or HIDDEN_STATUS.SEARCH_LOCK;
        if (mustWait || Me is not { IsAlive: true } me) return;
        if (Game.GetMyClassicFigure() is not PlayerController { isHideInAminEnable: false } figure) return;
        if (me.IsDevil)
        {
            figure.DevilSearching(place);
            QZGameAnalyticsDataHandler.Instance.IncrementHideCounter(RoomOf(place));
        }
        else if (place.fSearchingCoolDownTime > 0) Say(place.isEmptyPlace ? "CANNOT_HIDE" : "CANNOT_ESCAPE");
        else if (place.isEmptyPlace || place.sOccupiedByPlayerId == me.Id)
        {
            mRequestedPlace = place.isEmptyPlace ? place : null;
            // Asks the room to let the player in or out.
            place.moveOnComplete();
        }
        else Fail(figure);
    }

    static void Fail(PlayerController figure)
    {
        figure.UpdatePlayerState(PlayerState.HiddingFail);
        Say("SPOT_ALREADY_OCCUPIED");
    }

    static void Say(string term, params ReadOnlySpan<object?> values) =>
        InGameManager.Instance?.InitConsoleMessage(ScriptLocalization.Format(term, values), showDelay: 0, hideDelay: 4);

    /// <summary>Called when the local player has entered a hiding place, or left it (null).</summary>
    internal void OnMyPlaceChanged(HiddenScript? place)
    {
        hiddenAt = place is null ? null : $"{place.iHiddenId}";
        mRequestedPlace = null;
        if (place is null)
        {
            StartTimerForHidden(HIDDEN_STATUS.LOCK);
            return;
        }
        QZGameAnalyticsDataHandler.Instance.IncrementHideCounter(RoomOf(place));
        StartTimer(HIDDEN_STATUS.AUTOEJECT, (Game.GameData.Game?.GameSettings?.HideEjectCoolDown ?? 0) / kMsPerSecond);
        if (!mHasExplainedLimit) Say("HIDDEN_FOR", (int)fTime);
        mHasExplainedLimit = true;
    }

    public void StartTimerForHidden(HIDDEN_STATUS setStatus)
    {
        if (setStatus == HIDDEN_STATUS.SEARCH_LOCK) StartTimer(setStatus, (float)Rules.Lock);
        else if (setStatus == HIDDEN_STATUS.LOCK) StartTimer(setStatus, (Game.GameData.Game?.GameSettings?.HideCoolDown ?? 0) / kMsPerSecond);
    }

    public void StartTimer(HIDDEN_STATUS Stat, float timerTime)
    {
        if (Stat == HIDDEN_STATUS.NONE) return;
        fTime = timerTime;
        bTumerOn = true;
        CurrentStatus = Stat;
        bPauseTimer = false;
        // Clears the button until the next check of what is in reach. A seeker who searches a place stays there, and keeps the button.
        if (Stat != HIDDEN_STATUS.SEARCH_LOCK) ButtonManager.Instance?.UseButtonDisable();
    }

    protected override void OnStep()
    {
        if (bPauseTimer || !bTumerOn) return;
        fTime -= Clock.Delta;
        if (!mHasWarned && CurrentStatus == HIDDEN_STATUS.AUTOEJECT && fTime <= kWarnBefore)
        {
            mHasWarned = true;
            Say("HIDDEN_NO_LONGER");
        }
        if (fTime <= 0) StopTimer();
    }

    void StopTimer()
    {
        bool mustLeave = CurrentStatus == HIDDEN_STATUS.AUTOEJECT;
        bTumerOn = false;
        CurrentStatus = HIDDEN_STATUS.NONE;
        if (mustLeave) LeaveMyPlace();
        ButtonManager.Instance?.UseButtonDisable();
    }

    void SetPauseToFalse() => bPauseTimer = false;

    void OnGameEvent(string name, CoreEvent? gameEvent)
    {
        switch (gameEvent)
        {
            case AnimationDataEvent { AnimationData: { } move }: OnMove(move); break;
            case PlayerLeftEvent left when Game.GameData.GetPlayerById(left.Id) is { } player: ResetHiddenScriptFor(player); break;
        }
    }

    /// <summary>Called when a player enters, leaves or searches a hiding place.</summary>
    void OnMove(AnimationData move)
    {
        if (Find(move.VentId) is not { } place || Game.GameData.GetPlayerById(move.PlayerId) is not { } player) return;
        var figure = Game.GetClassicFigure(player.Id) as PlayerController;
        switch (move.Type)
        {
            case AnimationType.HIDDEN_IN:
                bool hasTakenRequestedPlace = place == mRequestedPlace && !player.IsMe;
                if (hasTakenRequestedPlace && Game.GetMyClassicFigure() is PlayerController me) Fail(me);
                if (place.isEmptyPlace) place.GoInSideHidden(figure, player);
                break;
            case AnimationType.HIDDEN_OUT: place.OutSideHidden(figure, player); break;
            case AnimationType.SEARCHING:
                place.Search();
                if (!player.IsMe) figure?.UpdatePlayerState(PlayerState.Search);
                if (place.sOccupiedByPlayerId == Me?.Id) PauseTimer();
                break;
        }
    }

    /// <summary>Pauses the time for hiding while the local player's place is searched.</summary>
    void PauseTimer()
    {
        bPauseTimer = true;
        Unschedule(SetPauseToFalse);
        Schedule(SetPauseToFalse, (float)(Rules.Seconds + kPauseReserve));
    }

    /// <summary>Frees the hiding place of a player who was found or has left the match.</summary>
    public void ResetHiddenScriptFor(Player player)
    {
        foreach (var place in listHidden) place.ResetHidden(player);
        if (player.IsMe)
        {
            hiddenAt = null;
            bTumerOn = false;
            CurrentStatus = HIDDEN_STATUS.NONE;
        }
    }

    /// <summary>Returns the position for the body of a player who was found in a hiding place, and frees the place. Null if they weren't in one.</summary>
    public Vector2? GetDeadBoyPosWithHiddenId(Player player)
    {
        string? placeId = player.DeadAt?.HiddenAtId;
        var placeOfDeath = listHidden.Find(place => $"{place.iHiddenId}" == placeId);
        if (placeOfDeath is null) return null;
        placeOfDeath.ResetHidden(player);
        return placeOfDeath.trExitLocation;
    }

    /// <summary>Updates who is hiding where after a reconnect, as far as the room tells.</summary>
    public void Redraw(Game room)
    {
        foreach (var place in listHidden)
        {
            if (room.FindPlayer(place.sOccupiedByPlayerId) is { } before) place.ResetHidden(before);
            var inside = room.Players.Find(player => player.IsAlive && player.Position?.HiddenAtId == $"{place.iHiddenId}");
            if (inside is null) continue;
            place.MarkOccupied(inside);
            if (inside.IsMe) PutMeInside(place);
        }
        // The player may have left the place, or been found, while disconnected.
        bool isStillInside = listHidden.Exists(place => place.sOccupiedByPlayerId == Me?.Id);
        if (isHidden && !isStillInside) ComeOut();
    }

    void PutMeInside(HiddenScript place)
    {
        if (!isHidden) OnMyPlaceChanged(place);
        (Game.GetMyClassicFigure() as PlayerController)?.PlaceInside(place.Inside);
    }

    void ComeOut()
    {
        OnMyPlaceChanged(place: null);
        if (Game.GetMyClassicFigure() is PlayerController { IsGhoat: false } figure) figure.ComeOutAt(figure.Node.WorldPosition);
    }
}
