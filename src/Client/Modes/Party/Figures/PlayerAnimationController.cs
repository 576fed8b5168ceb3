using Protocol.Rooms;
using static Client.DPGPlayerState;

namespace Client;

/// <summary>Plays the animation that belongs to a player's state.</summary>
public sealed class PlayerAnimationController : Component
{
    /// <param name="Then">Clips that follow after the first one.</param>
    /// <param name="NextState">State that follows when the clip is over; <see cref="DPGPlayerState.None"/> if none does.</param>
    readonly record struct Act(string Clip, bool Loop = false, string[]? Then = null, bool LastLoops = false,
        DPGPlayerState NextState = None, float Speed = 1);

    const string kIdleClip = "shock_idle", kBombIdleClip = "ptb_down_hand_idle";

    static readonly Dictionary<DPGPlayerState, Act> sActs = new()
    {
        [Walk] = new("squid_walk1", Loop: true),
        [Death] = new("death", Loop: true),
        [GhostIdle] = new("sprite_idle", Loop: true),
        [Spawn] = new("spawn", NextState: Idle),
        [DevilPlayGroundShockFloor] = new("shock_floor_ver2"),
        [DevilPlayGroundAfterShockIn] = new("shock_in_ver2", NextState: Idle),
        [DevilPlayGroundShockVictory] = new("shock_victory", NextState: Idle),
        [GoForGoldIdleState] = new(kIdleClip, Loop: true),
        [GoForGoldThinkState] = new("coin_think", Loop: true),
        [GoForGoldReadyState] = new("coin_ready", Then: ["coin_idle"], LastLoops: true),
        [GoForGoldJumpState] = new("coin_jump_start", Then: ["coin_jump", "coin_jump_end"]),
        [GoForGoldCrashJumpState] = new("coin_jump_start", Then: ["coin_crash_jump"]),
        [GoForGoldCrashState] = new("coin_crash"),
        [GoForGoldSulkState] = new("coin_sulk"),
        [GoForGoldVictoryState] = new("shock_victory"),
        [GoForGoldJumpStartState] = new("coin_jump_start"),
        [GoForGoldJumpEndState] = new("coin_jump_end"),
        [GoForGoldCrashEndState] = new("coin_crash_idle"),
        [PassTheBombNormalIdleState] = new(kBombIdleClip, Loop: true),
        [PassTheBombClamBombReceiveState] = new("ptb_clam_start", Then: ["ptb_clam_loop"], LastLoops: true),
        [PassTheBombClamBombHoldState] = new("ptb_clam_loop", Loop: true),
        [PassTheBombClamBombPassState] = new("ptb_clam_throw", NextState: PassTheBombNormalIdleState, Speed: 2),
        [PassTheBombHotBombHoldState] = new("ptb_hot_loop", Loop: true),
        [PassTheBombHotterBombReceiveState] = new("ptb_hotter_start", Then: ["ptb_hotter_loop"], LastLoops: true),
        [PassTheBombHotterBombHoldState] = new("ptb_hotter_loop", Loop: true),
        [PassTheBombHotterBombPassState] = new("ptb_hotter_throw", NextState: PassTheBombNormalIdleState),
        [PassTheBombExplodingtate] = new("ptb_blast_end"),
        [PassTheBombExplodingAliveState] = new("ptb_clam_idle"),
        [PassTheBombExplosiveState] = new("ptb_explosion_loop", Loop: true),
    };

    [Field] Skeleton HumanAnim = null!;
    [Field] Skeleton? CommonAnim;

    public DPGPlayerState pCurrPlayerState { get; private set; }

    /// <summary>Looks up the figure's player.</summary>
    public Func<Actor?> Player { get; set; } = () => null;

    static bool IsBombGame => PartyRoom.GameId == DPGGameManager.PassTheBombId;

    public void UpdatePlayerState(DPGPlayerState inState, bool bForceToRefreshAnim = false)
    {
        // Most calls change nothing. They must not allocate memory, as the closure in Show does.
        if (inState != pCurrPlayerState || bForceToRefreshAnim) Show(inState);
    }

    void Show(DPGPlayerState inState)
    {
        pCurrPlayerState = inState;
        if (ActOf(inState) is not { } act) return;
        HumanAnim.Speed = act.Speed;
        var played = HumanAnim.Play(track: 0, act.Clip, act.Loop);
        string[] then = act.Then ?? [];
        for (int i = 0; i < then.Length; i++)
        {
            bool isLast = i == then.Length - 1;
            HumanAnim.Queue(track: 0, then[i], loop: isLast && act.LastLoops);
        }
        if (act.NextState != None) played.Completed += () =>
        {
            if (pCurrPlayerState == inState) UpdatePlayerState(act.NextState);
        };
        if (inState == Spawn) CommonAnim?.Play(track: 0, "spwan_fx", loop: false);
    }

    /// <summary>Plays the current animation again, after other code has played a clip on the figure.</summary>
    public void Refresh() => UpdatePlayerState(pCurrPlayerState == None ? Idle : pCurrPlayerState, bForceToRefreshAnim: true);

    /// <summary>The animation of a state; null to keep the one that is playing.</summary>
    Act? ActOf(DPGPlayerState state)
    {
        bool isBombState = state is (>= PassTheBombNormalIdleState and <= PassTheBombExplodingtate)
            or PassTheBombExplodingAliveState or PassTheBombExplosiveState;
        // In the other games, the states with a bomb look like standing still.
        if (state == Idle || (isBombState && !IsBombGame))
        {
            bool isInCircle = IsBombGame && !Player().IsEleminated();
            return new(isInCircle ? kBombIdleClip : kIdleClip, Loop: true);
        }
        // Of the states with a bomb, eliminated players show only the explosion.
        if (isBombState && Player().IsEleminated() && state != PassTheBombExplodingtate) return null;
        return sActs.TryGetValue(state, out var act) ? act : null;
    }
}
