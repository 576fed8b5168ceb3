using System.Collections;
using System.Globalization;
using Protocol.Rooms;

namespace Client;

/// <summary>What a devil does in hide-and-seek: counts with closed eyes, looks into places, and catches.</summary>
sealed class SeekerMoves(PlayerController figure, Node mFreezBg, Label textFreezTimer)
{
    const float kLunge = 0.2f, kCatches = 0.9f, kEcho = 1.5f;

    const string DevilFreezStartAnimKey = "counting_start", DevilFreezLoopAnimKey = "counting_loop", DevilFreezEndAnimKey = "counting_end";
    const string DevilFreezStart2AnimKey = "counting2_start", DevilFreezLoop2AnimKey = "counting2_loop", DevilFreezEnd2AnimKey = "counting2_end";
    const string SearchAnimKey = "searching", SearchFailAnimKey = "devil_lose";

    int iFreezAminIndex;
    double mCatchesUntil;
    HiddenScript? mPlace;

    /// <summary>He stands still while he rests.</summary>
    public bool isPlayerFreezes { get; private set; }
    public bool isFristTimeToFreeze { get; private set; } = true;

    /// <summary>From his leap on: the room would put him back from wherever he walked before he rests.</summary>
    public bool IsHeld => isPlayerFreezes || (Clock.Now < mCatchesUntil && Rests > 0);

    static GameManager Game => GameManager.GetInstance();

    float Rests => Game.GameData.Game?.GameStatus == GameStatus.IN_PROGRESS ? figure.Player?.TimeLeftForTimerType(TimerType.KILL_COOLDOWN) ?? 0 : 0;

    /// <summary>Every frame.</summary>
    public void Count()
    {
        float left = Rests;
        mFreezBg.Active = left > 0 && (figure.mainPlayer || !figure.isBehindHidingObject);
        if (left > 0)
        {
            textFreezTimer.Text = MathF.Ceiling(left).ToString(CultureInfo.InvariantCulture);
            if (!isPlayerFreezes && Clock.Now >= mCatchesUntil) PlayFreezAnim();
            if (figure.mainPlayer && isPlayerFreezes && figure.ReadKeys() != default)
                figure.CheckAndShowJoystickFreezeMsg();
            return;
        }
        if (!isPlayerFreezes) return;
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
            case PlayerState.FreezStart: Then(DevilFreezStartAnimKey, PlayerState.FreezLoop); break;
            case PlayerState.FreezLoop: figure.Skeleton.Play(0, DevilFreezLoopAnimKey, true); break;
            case PlayerState.FreezEnd: Then(DevilFreezEndAnimKey, PlayerState.Idle); break;
            case PlayerState.Freez2Start: Then(DevilFreezStart2AnimKey, PlayerState.Freez2Loop); break;
            case PlayerState.Freez2Loop: figure.Skeleton.Play(0, DevilFreezLoop2AnimKey, true); break;
            case PlayerState.Freez2End: Then(DevilFreezEnd2AnimKey, PlayerState.Idle); break;
            case PlayerState.SearchFail:
                figure.petController?.PlaySadAnim();
                Then(SearchFailAnimKey, PlayerState.Idle);
                break;
            case PlayerState.Search:
                figure.Skeleton.Speed = 2;
                figure.Skeleton.Play(0, SearchAnimKey, false).Completed += () =>
                {
                    if (mPlace is { } place) figure.Run(Find(place));
                    else figure.UpdatePlayerState(PlayerState.Idle);
                };
                break;
        }
    }

    void Then(string clip, PlayerState next) => figure.Skeleton.Play(0, clip, false).Completed += () => figure.UpdatePlayerState(next);

    public void DevilSearching(HiddenScript pHiddenScript)
    {
        if (isPlayerFreezes || figure.pCurrPlayerState == PlayerState.Search) return;
        mPlace = pHiddenScript;
        figure.StopPlayerMovement();
        HiddenManager.Instance?.StartTimerForHidden(HIDDEN_STATUS.SEARCH_LOCK);
        Game.SFS.RelayAnimation(new() { Type = AnimationType.SEARCHING, PlayerId = new(figure.PlayerId), VentId = pHiddenScript.iHiddenId, VentArrowId = -1 });
        figure.UpdatePlayerState(PlayerState.Search);
    }

    /// <summary>The room says who sits inside; on a slow line that may take a moment longer than the look.</summary>
    IEnumerator Find(HiddenScript place)
    {
        mPlace = null;
        double until = Clock.Now + kEcho;
        while (place.fSearchingCoolDownTime <= 0 && Clock.Now < until) yield return null;
        if (place.SearchAndKillPlayer())
        {
            figure.petController?.PlayHappyAnim();
            figure.UpdatePlayerState(PlayerState.Idle);
            yield break;
        }
        figure.UpdatePlayerState(PlayerState.SearchFail);
        if (place.isEmptyPlace) InGameManager.Instance?.InitConsoleMessage(QZ_UI_Screen_Strings.SEARCH_UNSUCCESSFUL, 0, 4);
    }

    /// <summary>One leap, and a moment's joy before he has to rest.</summary>
    public void Catch(PlayerController victim)
    {
        mCatchesUntil = Clock.Now + kCatches;
        figure.UpdatePlayerState(PlayerState.Idle);
        figure.Skeleton.Play(0, "devil_kill", false);
        figure.Skeleton.Queue(0, "idle", true);
        if (figure.mainPlayer && victim.Player?.DeadAt is { HiddenAtId.Length: 0 } at) figure.Node.FlyTo(at.GetPosX(), at.GetPosY(), kLunge);
    }
}
