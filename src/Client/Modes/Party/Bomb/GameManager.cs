using System.Collections;
using Client;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace PassTheBomb;

/// <summary>Animates the players and the flying bombs of Pass the Bomb.</summary>
public sealed class GameManager : Component
{
    const float kThrowTime = 0.3f, kMinFlightTime = 0.3f, kMaxFlightTime = 0.45f, kFlightHeight = 0.6f, kFlightEnd = 0.9f, kHandHeight = 0.8f;
    const float kBombScale = 1.25f, kFlightGrowth = 0.45f, kRemoveDelay = 0.05f, kCatchTime = 0.75f, kCatchLead = 0.3f, kPopTime = 0.1f;

    [Field] Template m_bombTemplate = null!;

    /// <summary>The flying bombs, by the id of the player who will catch them.</summary>
    readonly Dictionary<string, Node> BombsDetails = [];

    /// <summary>Ids of players who are about to catch a bomb, or are catching it.</summary>
    readonly HashSet<string> mAnimatingPlayerIds = [];

    /// <summary>When the fuses were lit, in seconds of <see cref="Clock.Now"/>.</summary>
    public double LitAt { get; set; }

    /// <summary>
    /// The stage of the fuses, as a status of the game. <see cref="Statuses.PB_NORMAL_STATE"/> is the first stage, and also stands for the time between two
    /// fuses.
    /// </summary>
    public string BombState { get; private set; } = Statuses.PB_NORMAL_STATE;

    /// <summary>True in the first two stages of the fuses, and between two fuses.</summary>
    public bool IsCalm => BombState is Statuses.PB_NORMAL_STATE or Statuses.PB_CALM_STATE;

    public void SetBombState(string stage)
    {
        bool isBetweenFuses = stage is Statuses.PB_INTRO or Statuses.PB_POSINFO or Statuses.PB_ROUND_OVERLAY or Statuses.PB_POINT_FEEDBACK_STAGE;
        BombState = isBetweenFuses ? Statuses.PB_NORMAL_STATE : stage;
    }

    DPGPlayerState GetPlayerStateWRTToBombState(bool isHoldingBomb, bool isThrown = false, bool isReceived = false) => BombState switch
    {
        Statuses.PB_NORMAL_STATE or Statuses.PB_CALM_STATE when isThrown => DPGPlayerState.PassTheBombClamBombPassState,
        Statuses.PB_NORMAL_STATE or Statuses.PB_CALM_STATE when isReceived => DPGPlayerState.PassTheBombClamBombReceiveState,
        Statuses.PB_NORMAL_STATE or Statuses.PB_CALM_STATE when isHoldingBomb => DPGPlayerState.PassTheBombClamBombHoldState,
        Statuses.PB_HOT_STATE or Statuses.PB_HOTTER_STATE when isThrown => DPGPlayerState.PassTheBombHotterBombPassState,
        Statuses.PB_HOT_STATE or Statuses.PB_HOTTER_STATE when isReceived => DPGPlayerState.PassTheBombHotterBombReceiveState,
        Statuses.PB_HOT_STATE or Statuses.PB_HOTTER_STATE when isHoldingBomb => DPGPlayerState.PassTheBombHotBombHoldState,
        Statuses.PB_EXPLOSIVE_STATE when isHoldingBomb => DPGPlayerState.PassTheBombExplosiveState,
        Statuses.PB_EXPLODING_STATE => isHoldingBomb ? DPGPlayerState.PassTheBombExplodingtate : DPGPlayerState.PassTheBombExplodingAliveState,
        _ => DPGPlayerState.PassTheBombNormalIdleState,
    };

    public static PassTheBombComp? GetPassTheBombCompData(Actor? player) => player.FindOne<PassTheBombComp>(Types.PASSTHEBOMB);

    public static int GetUIRoundNumber() => PartyRoom.State.Game().FindOne<PassTheBombGameData>(Types.PASSTHEBOMBGAMEDATA)?.roundNumber ?? 1;

    public static bool IsHolding(DPGPlayerController who) => GetPassTheBombCompData(who.Player) is { isHoldingBomb: true };

    public void SetAllPlayerAnimState()
    {
        foreach (var figure in PartyRoom.Figures.Where(figure => !figure.IsOut)) SetPlayerAnimState(figure);
    }

    public void SetPlayerAnimState(DPGPlayerController figure)
    {
        bool isHolding = IsHolding(figure);
        // The catching animation leads into the holding one by itself.
        if (isHolding && mAnimatingPlayerIds.Contains(figure.PlayerId)) return;
        mAnimatingPlayerIds.Remove(figure.PlayerId);
        figure.UpdatePlayerState(GetPlayerStateWRTToBombState(isHolding));
    }

    public void ShowBombThrowAnim(DPGPlayerController from, DPGPlayerController to) => Run(MoveBombInAir(from, to));

    IEnumerator MoveBombInAir(DPGPlayerController from, DPGPlayerController to)
    {
        // If the thrower has caught this bomb only just now, it may still be shown flying to them.
        DestroyIfBombIsStillInAir(from.PlayerId);
        mAnimatingPlayerIds.Add(to.PlayerId);
        from.UpdateDirection(PlayerSpawnPositionHandler.GetPlayerDirectionFor(isThrowing: true, from.Player));
        from.UpdatePlayerState(GetPlayerStateWRTToBombState(IsHolding(from), isThrown: true), force: true);
        QZ_SoundManager.Instance.PlayAudioClip("Bomb_Throw");
        yield return Wait.Seconds(kThrowTime);
        if (!from.IsAlive() || !to.IsAlive()) yield break;
        var bomb = m_bombTemplate.Make(Node);
        bomb.Active = true;
        bomb.Get<BombHandler>()?.SetBombExplodeTimer((float)(Clock.Now - LitAt));
        SetBombAnim(bomb);
        BombsDetails[to.PlayerId] = bomb;
        from.UpdatePlayerState(DPGPlayerState.PassTheBombNormalIdleState, force: true);
        Vector2 start = from.Node.WorldPosition + new Vector2(0, kHandHeight);
        Vector2 end = to.Node.WorldPosition + new Vector2(0, kHandHeight);
        // The fewer players stand in the circle, the farther the bomb has to fly.
        float playerShare = (float)PlayerSpawnPositionHandler.mPTBPlayersAsPerIndex.Count / PlayerSpawnPositionHandler.fMaxPlrs;
        float time = Math.Clamp(kMinFlightTime / playerShare, kMinFlightTime, kMaxFlightTime);
        // The player begins to catch before the bomb arrives.
        Run(ShowBombReceiveAnim(to, time - kCatchLead));
        bomb.ScaleTo(kBombScale + kFlightGrowth, kBombScale + kFlightGrowth, time / 2).With(Ease.Linear)
            .OnEnd(() => bomb.ScaleTo(kBombScale, kBombScale, time / 2).With(Ease.Linear));
        // The bomb stops a little short of the catching player.
        yield return Tween.Value(this, 0, kFlightEnd, time, t =>
        {
            if (bomb.IsAlive()) bomb.WorldPosition = Parabola(start, end, kFlightHeight, t);
        }).With(Ease.Linear);
        yield return Wait.Seconds(kRemoveDelay);
        // Another bomb may already be flying to the same player.
        if (BombsDetails.GetValueOrDefault(to.PlayerId) == bomb) DestroyIfBombIsStillInAir(to.PlayerId);
    }

    void SetBombAnim(Node bomb) => bomb.GetBelow<Skeleton>()?.Play(track: 0, IsCalm ? "PTBBombIdle" : "PTBBombBlink", loop: true);

    /// <summary>A point on the arc from start to end, which rises above the straight line by <paramref name="height"/> at its middle.</summary>
    /// <param name="t">Share of the way, from 0 to 1.</param>
    static Vector2 Parabola(Vector2 start, Vector2 end, float height, float t) => Vector2.Lerp(start, end, t) + new Vector2(0, 4 * height * (t - t * t));

    /// <summary>Plays the catching animation, then turns the player towards the one they will throw to.</summary>
    IEnumerator ShowBombReceiveAnim(DPGPlayerController to, float delay)
    {
        yield return Wait.Seconds(delay);
        if (!to.IsAlive()) yield break;
        to.UpdateDirection(PlayerSpawnPositionHandler.GetPlayerDirectionFor(isThrowing: false, to.Player));
        QZ_SoundManager.Instance.PlayAudioClip("Bomb_Catch");
        to.UpdatePlayerState(GetPlayerStateWRTToBombState(IsHolding(to), isReceived: true), force: true);
        yield return Wait.Seconds(kCatchTime);
        mAnimatingPlayerIds.Remove(to.PlayerId);
        if (!to.IsAlive() || !IsHolding(to)) yield break;
        // The fuse may have reached another stage during the catch.
        to.UpdatePlayerState(GetPlayerStateWRTToBombState(isHoldingBomb: true));
        to.UpdateDirection(PlayerSpawnPositionHandler.GetPlayerDirectionFor(isThrowing: true, to.Player));
    }

    void DestroyIfBombIsStillInAir(string receivedBy)
    {
        if (BombsDetails.Remove(receivedBy, out var bomb) && bomb.IsAlive()) bomb.Destroy();
    }

    /// <summary>Ends all throws and catches, and removes the flying bombs.</summary>
    public void ClearBombTweens()
    {
        StopRoutines();
        DestroyAllInstainiatedBombs();
        mAnimatingPlayerIds.Clear();
    }

    void DestroyAllInstainiatedBombs()
    {
        foreach (string receiver in BombsDetails.Keys.ToArray()) DestroyIfBombIsStillInAir(receiver);
    }

    /// <summary>Lets the players in the circle pop up: the local player first, then the rest of the squad, then the others.</summary>
    public static void ShowMyPlayerHighlightEffect()
    {
        foreach (var figure in PartyRoom.Figures.Where(figure => !figure.IsOut))
        {
            bool isMate = figure.Player.PlayerIds()?.SquadId == PartyRoom.MySquadId;
            float delay = isMate ? GameSettingsManager.ConfigDetails.PTBSquadSpawnDelay : 1;
            if (figure.mainPlayer) delay = 0;
            figure.PopUp(delay, kPopTime);
        }
    }
}
