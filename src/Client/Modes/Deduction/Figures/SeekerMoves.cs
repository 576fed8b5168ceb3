using System.Collections;
using System.Globalization;
using Protocol.Rooms;

namespace Client;

/// <summary>The actions of a seeker in hide-and-seek: counting, searching hiding places and catching.</summary>
sealed class SeekerMoves(PlayerController figure, Node mFreezBg, Label textFreezTimer)
{
    const float kLungeTime = 0.2f, kCatchTime = 0.9f, kMaxResponseTime = 1.5f;

    const string DevilFreezStartAnimKey = "counting_start", DevilFreezLoopAnimKey = "counting_loop", DevilFreezEndAnimKey = "counting_end";
    const string DevilFreezStart2AnimKey = "counting2_start", DevilFreezLoop2AnimKey = "counting2_loop", DevilFreezEnd2AnimKey = "counting2_end";
    const string SearchAnimKey = "searching", SearchFailAnimKey = "devil_lose";

    /// <summary>Chooses the counting animation: 0 for the first, 1 for the second. The two take turns.</summary>
    int iFreezAminIndex;
    double mCatchEnd;
    HiddenScript? mSearchedPlace;

    /// <summary>True while the seeker stands still and counts, until the cooldown is over.</summary>
    public bool isPlayerFreezes { get; private set; }
    public bool isFristTimeToFreeze { get; private set; } = true;

    /// <summary>True while the seeker has to stand still, because a cooldown is running. The room would undo any steps.</summary>
    public bool IsHeld => isPlayerFreezes || (Clock.Now < mCatchEnd && CooldownLeft > 0);

    static GameManager Game => GameManager.GetInstance();

    float CooldownLeft
    {
        get
        {
            if (Game.GameData.Game?.GameStatus != GameStatus.IN_PROGRESS) return 0;
            return figure.Player?.TimeLeftForTimerType(TimerType.KILL_COOLDOWN) ?? 0;
        }
    }

    /// <summary>Updates the countdown, and starts or ends the counting. Called every frame.</summary>
    public void Count()
    {
        float left = CooldownLeft;
        // The countdown above the head would give away other seekers who stand behind something tall.
        mFreezBg.Active = left > 0 && (figure.mainPlayer || !figure.isBehindHidingObject);
        if (left > 0) StandAndCount(left);
        else if (isPlayerFreezes) EndCounting();
    }

    void StandAndCount(float secondsLeft)
    {
        textFreezTimer.Text = MathF.Ceiling(secondsLeft).ToString(CultureInfo.InvariantCulture);
        bool isCatchOver = Clock.Now >= mCatchEnd;
        if (!isPlayerFreezes && isCatchOver) PlayFreezAnim();
        if (figure.mainPlayer && isPlayerFreezes && figure.ReadControls() != default) figure.CheckAndShowJoystickFreezeMsg();
    }

    void EndCounting()
    {
        isPlayerFreezes = isFristTimeToFreeze = false;
        figure.UpdatePlayerState(iFreezAminIndex == 1 ? PlayerState.Freez2End : PlayerState.FreezEnd);
    }

    void PlayFreezAnim()
    {
        isPlayerFreezes = true;
        iFreezAminIndex = 1 - iFreezAminIndex;
        figure.StopPlayerMovement();
        figure.UpdatePlayerState(iFreezAminIndex == 1 ? PlayerState.Freez2Start : PlayerState.FreezStart);
    }

    public void Play(PlayerState state)
    {
        switch (state)
        {
            case PlayerState.FreezStart: PlayThen(DevilFreezStartAnimKey, PlayerState.FreezLoop); break;
            case PlayerState.FreezLoop: figure.Skeleton.Play(track: 0, DevilFreezLoopAnimKey, loop: true); break;
            case PlayerState.FreezEnd: PlayThen(DevilFreezEndAnimKey, PlayerState.Idle); break;
            case PlayerState.Freez2Start: PlayThen(DevilFreezStart2AnimKey, PlayerState.Freez2Loop); break;
            case PlayerState.Freez2Loop: figure.Skeleton.Play(track: 0, DevilFreezLoop2AnimKey, loop: true); break;
            case PlayerState.Freez2End: PlayThen(DevilFreezEnd2AnimKey, PlayerState.Idle); break;
            case PlayerState.SearchFail:
                figure.petController?.PlaySadAnim();
                PlayThen(SearchFailAnimKey, PlayerState.Idle);
                break;
            case PlayerState.Search:
                // Applies only to this clip, since the next state resets the speed.
                figure.Skeleton.Speed = 2;
                figure.Skeleton.Play(track: 0, SearchAnimKey, loop: false).Completed += () =>
                {
                    // Only the local player's own search has a place. The search of another seeker is just an animation.
                    if (mSearchedPlace is { } place) figure.Run(Find(place));
                    else figure.UpdatePlayerState(PlayerState.Idle);
                };
                break;
        }
    }

    void PlayThen(string clip, PlayerState next) => figure.Skeleton.Play(track: 0, clip, loop: false).Completed += () => figure.UpdatePlayerState(next);

    public void DevilSearching(HiddenScript pHiddenScript)
    {
        if (isPlayerFreezes || figure.pCurrPlayerState == PlayerState.Search) return;
        mSearchedPlace = pHiddenScript;
        figure.StopPlayerMovement();
        HiddenManager.Instance?.StartTimerForHidden(HIDDEN_STATUS.SEARCH_LOCK);
        // The message has the id of a hiding place in VentId, and no arrow.
        Game.SFS.RelayAnimation(new() { Type = AnimationType.SEARCHING, PlayerId = new(figure.PlayerId), VentId = pHiddenScript.iHiddenId, VentArrowId = -1 });
        figure.UpdatePlayerState(PlayerState.Search);
    }

    /// <summary>
    /// Ends a search: catches the player inside, or plays the failure. Waits for the room's response, which may come after the animation on a slow connection.
    /// </summary>
    IEnumerator Find(HiddenScript place)
    {
        mSearchedPlace = null;
        double until = Clock.Now + kMaxResponseTime;
        while (!HasRoomResponded() && Clock.Now < until) yield return null;
        if (place.SearchAndKillPlayer())
        {
            figure.petController?.PlayHappyAnim();
            figure.UpdatePlayerState(PlayerState.Idle);
            yield break;
        }
        figure.UpdatePlayerState(PlayerState.SearchFail);
        // If a pet's shield has saved somebody inside, a message has already said so.
        if (place.isEmptyPlace) InGameManager.Instance?.InitConsoleMessage(QZ_UI_Screen_Strings.SEARCH_UNSUCCESSFUL, showDelay: 0, hideDelay: 4);

        // The response starts the countdown of the search.
        bool HasRoomResponded() => place.fSearchingCoolDownTime > 0;
    }

    /// <summary>Plays a catch. The local player also leaps to the victim, unless the victim was in a hiding place.</summary>
    public void Catch(PlayerController victim)
    {
        mCatchEnd = Clock.Now + kCatchTime;
        figure.UpdatePlayerState(PlayerState.Idle);
        figure.Skeleton.Play(track: 0, "devil_kill", loop: false);
        figure.Skeleton.Queue(track: 0, "idle", loop: true);
        if (figure.mainPlayer && victim.Player?.DeadAt is { HiddenAtId.Length: 0 } at) figure.Node.FlyTo(at.GetPosX(), at.GetPosY(), kLungeTime);
    }
}
