using Protocol.Rooms;
using QZ_MiniTasks;
using Tarsel.Analytics;

namespace Client;

public enum HIDDEN_STATUS { NONE, LOCK, SEARCH_LOCK, AUTOEJECT }

/// <summary>The places to hide in, whether I sit in one, and how long I may.</summary>
public sealed class HiddenManager : Component
{
    const float kSecond = 1000, kUrges = 5, kSoonOut = 7;

    /// <summary>After a search the room lets nobody out a moment too early.</summary>
    const double kOver = 0.1;

    [Field] MapView mMap = null!;
    [Field] Template mHide = null!;
    [Field] internal Sound mHiddenInClip = null!, mHiddenOutClip = null!, mHiddenSearchClip = null!;

    readonly List<HiddenScript> listHidden = [];
    HiddenScript? mWished;

    /// <summary>Once in a match I am told that nobody may stay for ever, and when it is time to leave.</summary>
    readonly WayGuide mGuide = new();
    bool mKnowsOfEnd, mIsWarned;

    public static HiddenManager? Instance { get; private set; }

    public IReadOnlyList<HiddenScript> Places => listHidden;
    public bool isHidden => hiddenAt is not null;
    public string? hiddenAt { get; private set; }
    public HIDDEN_STATUS CurrentStatus { get; private set; }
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

    /// <summary>Nobody stays in there while his program sleeps.</summary>
    protected override void OnPaused(bool paused)
    {
        if (paused && isHidden) listHidden.Find(place => place.sOccupiedByPlayerId == Me?.Id)?.moveOnComplete();
    }

    /// <summary>The settings say how many places there are.</summary>
    protected override void OnFirstFrame()
    {
        if (Game.Mode != GameMode.HIDE_N_SEEK || mMap.Layout is not { } layout) return;
        foreach (var place in layout.Hides.Take(Game.GameData.Game?.GameSettings?.NoOfHideSpots ?? layout.Hides.Length))
        {
            var hide = mHide.Make(Node).Get<HiddenScript>()!;
            listHidden.Add(hide);
            hide.Take(place);
            QZGameAnalyticsDataHandler.Instance.InitHideCounter(RoomOf(hide));
            ActionableObjectManager.gameTaskList.Add(hide.Thing);
        }
    }

    static int RoomOf(HiddenScript place) => MapThings.RoomAt(place.trExitLocation)?.eRoomId ?? 0;

    /// <summary>Whoever still stands about after the first news hears what the arrow is for.</summary>
    public void Urge() => Schedule(() =>
    {
        if (Game.GetMyClassicFigure() is { } figure && RefugeFrom(figure.Node.WorldPosition) is not null) Say("HIDE_NOW");
    }, kUrges);

    /// <summary>Before the nearest place where I could hide now.</summary>
    public Vector2? RefugeFrom(Vector2 here)
    {
        if (isHidden || CurrentStatus == HIDDEN_STATUS.LOCK || Me is not { IsDevil: false, IsAlive: true, IsSpectator: false }) return null;
        return mGuide.Nearest(here, listHidden.Where(place => place.isEmptyPlace).Select(place => place.trExitLocation));
    }

    /// <summary>What the use button does beside such a place.</summary>
    public void Use(HiddenScript place)
    {
        if (Game.GetMyClassicFigure() is not PlayerController { isHideInAminEnable: false } figure || Me is not { IsAlive: true } me
            || CurrentStatus is HIDDEN_STATUS.LOCK or HIDDEN_STATUS.SEARCH_LOCK) return;
        if (me.IsDevil)
        {
            figure.DevilSearching(place);
            QZGameAnalyticsDataHandler.Instance.IncrementHideCounter(RoomOf(place));
        }
        else if (place.fSearchingCoolDownTime > 0) Say(place.isEmptyPlace ? "CANNOT_HIDE" : "CANNOT_ESCAPE");
        else if (place.isEmptyPlace || place.sOccupiedByPlayerId == me.Id)
        {
            mWished = place.isEmptyPlace ? place : null;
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
        InGameManager.Instance?.InitConsoleMessage(ScriptLocalization.Format(term, values), 0, 4);

    internal void MyPlace(HiddenScript? place)
    {
        hiddenAt = place is null ? null : $"{place.iHiddenId}";
        mWished = null;
        if (place is null)
        {
            StartTimerForHidden(HIDDEN_STATUS.LOCK);
            return;
        }
        QZGameAnalyticsDataHandler.Instance.IncrementHideCounter(RoomOf(place));
        StartTimer(HIDDEN_STATUS.AUTOEJECT, (Game.GameData.Game?.GameSettings?.HideEjectCoolDown ?? 0) / kSecond);
        if (!mKnowsOfEnd) Say("HIDDEN_FOR", (int)fTime);
        mKnowsOfEnd = true;
    }

    public void StartTimerForHidden(HIDDEN_STATUS setStatus)
    {
        if (setStatus == HIDDEN_STATUS.SEARCH_LOCK) StartTimer(setStatus, (float)Rules.Lock);
        else if (setStatus == HIDDEN_STATUS.LOCK) StartTimer(setStatus, (Game.GameData.Game?.GameSettings?.HideCoolDown ?? 0) / kSecond);
    }

    public void StartTimer(HIDDEN_STATUS Stat, float timerTime)
    {
        if (Stat == HIDDEN_STATUS.NONE) return;
        (fTime, bTumerOn, CurrentStatus, bPauseTimer) = (timerTime, true, Stat, false);
        if (Stat != HIDDEN_STATUS.SEARCH_LOCK) ButtonManager.Instance?.UseButtonDisable();
    }

    protected override void OnStep()
    {
        if (bPauseTimer || !bTumerOn) return;
        fTime -= Clock.Delta;
        if (!mIsWarned && CurrentStatus == HIDDEN_STATUS.AUTOEJECT && fTime <= kSoonOut)
        {
            mIsWarned = true;
            Say("HIDDEN_NO_LONGER");
        }
        if (fTime <= 0) StopTimer();
    }

    void StopTimer()
    {
        bool isOver = CurrentStatus == HIDDEN_STATUS.AUTOEJECT;
        (bTumerOn, CurrentStatus) = (false, HIDDEN_STATUS.NONE);
        if (isOver) listHidden.Find(place => place.sOccupiedByPlayerId == Me?.Id)?.moveOnComplete();
        ButtonManager.Instance?.UseButtonDisable();
    }

    void SetPauseToFalse() => bPauseTimer = false;

    void OnGameEvent(string name, CoreEvent? told)
    {
        switch (told)
        {
            case AnimationDataEvent { AnimationData: { } move } when Find(move.VentId) is { } place && Game.GameData.GetPlayerById(move.PlayerId) is { } player:
                OnMove(move.Type, place, player, Game.GetClassicFigure(player.Id) as PlayerController);
                break;
            case PlayerLeftEvent left when Game.GameData.GetPlayerById(left.Id) is { } player: ResetHiddenScriptFor(player); break;
        }
    }

    void OnMove(AnimationType type, HiddenScript place, Player player, PlayerController? figure)
    {
        switch (type)
        {
            case AnimationType.HIDDEN_IN:
                // Two wanted the same place, and he was first.
                if (place == mWished && !player.IsMe && Game.GetMyClassicFigure() is PlayerController me) Fail(me);
                if (place.isEmptyPlace) place.GoInSideHidden(figure, player);
                break;
            case AnimationType.HIDDEN_OUT: place.OutSideHidden(figure, player); break;
            case AnimationType.SEARCHING:
                place.Search();
                if (!player.IsMe) figure?.UpdatePlayerState(PlayerState.Search);
                if (place.sOccupiedByPlayerId != Me?.Id) return;
                bPauseTimer = true;
                Unschedule(SetPauseToFalse);
                Schedule(SetPauseToFalse, (float)(Rules.Seconds + kOver));
                break;
        }
    }

    public void ResetHiddenScriptFor(Player player)
    {
        foreach (var place in listHidden) place.ResetHidden(player);
        if (player.IsMe) (hiddenAt, bTumerOn, CurrentStatus) = (null, false, HIDDEN_STATUS.NONE);
    }

    /// <summary>Where the body of somebody lies who was found inside; nobody was if there is no such place.</summary>
    public Vector2? GetDeadBoyPosWithHiddenId(Player player)
    {
        if (player.DeadAt is not { HiddenAtId.Length: > 0 } at || listHidden.Find(place => $"{place.iHiddenId}" == at.HiddenAtId) is not { } found) return null;
        found.ResetHidden(player);
        return found.trExitLocation;
    }

    /// <summary>After a break: who sits where, as far as I may know.</summary>
    public void Redraw(Game room)
    {
        foreach (var place in listHidden)
        {
            if (room.FindPlayer(place.sOccupiedByPlayerId) is { } before) place.ResetHidden(before);
            if (room.Players.Find(player => player.IsAlive && player.Position?.HiddenAtId == $"{place.iHiddenId}") is not { } inside) continue;
            place.Sit(inside);
            if (!inside.IsMe) continue;
            if (!isHidden) MyPlace(place);
            (Game.GetMyClassicFigure() as PlayerController)?.SitAt(place.Inside);
        }
        // the room has let me out, or I was found, while I was away
        if (!isHidden || listHidden.Exists(place => place.sOccupiedByPlayerId == Me?.Id)) return;
        MyPlace(null);
        if (Game.GetMyClassicFigure() is PlayerController { IsGhoat: false } figure) figure.ComeOutAt(figure.Node.WorldPosition);
    }
}
