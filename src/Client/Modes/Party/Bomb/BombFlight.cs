/*
 * Animates each pass of a bomb as one coroutine: wind-up, flight along an arc, catch, then a turn
 * towards the next player. Throw starts it, and mFlying keeps the airborne bombs by receiver, so
 * that a later throw or Clear can remove them. LitAt has to be set before a throw, because the
 * seconds shown on the bomb count from it.
 */
using System.Collections;
using Client;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace PassTheBomb;

/// <summary>The bombs in the air, from the hands that throw to those that catch.</summary>
public sealed class BombFlight : Component
{
    const float kThrows = 0.3f, kShortest = 0.3f, kLongest = 0.45f, kHeight = 0.9f, kHands = 0.8f, kReady = 0.75f;

    [Field] Template m_bombTemplate = null!;

    readonly Dictionary<string, Node> mFlying = [];

    /// <summary>Since when the fuses burn.</summary>
    public float LitAt { get; set; }

    /// <summary>Those who are catching just now.</summary>
    public HashSet<string> Catching { get; } = [];

    public void Throw(DPGPlayerController from, DPGPlayerController to, bool isHot) => Run(Fly(from, to, isHot));

    IEnumerator Fly(DPGPlayerController from, DPGPlayerController to, bool isHot)
    {
        // One that is still on its way to him has been caught by now.
        Remove(from.PlayerId);
        // Entered before the wind-up, so in a completed pass the receiver counts as catching until
        // kReady seconds after the bomb arrives.
        Catching.Add(to.PlayerId);
        FaceTo(from, to);
        from.UpdatePlayerState(isHot ? DPGPlayerState.PassTheBombHotterBombPassState : DPGPlayerState.PassTheBombClamBombPassState, true);
        QZ_SoundManager.Instance.PlayAudioClip("Bomb_Throw");
        yield return Wait.Seconds(kThrows);
        if (!from.IsAlive() || !to.IsAlive()) yield break;
        var bomb = m_bombTemplate.Make(Node);
        bomb.Active = true;
        bomb.Get<BombHandler>()?.SetBombExplodeTimer(Clock.Now - LitAt);
        bomb.GetBelow<Skeleton>()?.Play(0, isHot ? "PTBBombBlink" : "PTBBombIdle", true);
        mFlying[to.PlayerId] = bomb;
        Vector2 start = from.Node.WorldPosition + new Vector2(0, kHands), end = to.Node.WorldPosition + new Vector2(0, kHands);
        // Fewer players make a longer flight: 16 give 0.3 seconds, 12 give 0.4, and 8 would give
        // 0.6 but are capped at 0.45.
        float time = Math.Clamp(16f / Math.Max(1, PlayerSpawnPositionHandler.Circle.Count) * kThrows, kShortest, kLongest);
        yield return Tween.Value(this, 0, 1, time, t =>
        {
            // The term t - t * t peaks at 0.25 halfway, so the arc is kHeight above the straight
            // line there and meets it at both ends. The bomb may be gone already if its receiver
            // has thrown meanwhile.
            if (bomb.IsAlive()) bomb.WorldPosition = Vector2.Lerp(start, end, t) + new Vector2(0, 4 * kHeight * (t - t * t));
        }).With(Ease.Linear);
        Remove(to.PlayerId);
        if (!to.IsAlive()) yield break;
        FaceTo(to, from);
        QZ_SoundManager.Instance.PlayAudioClip("Bomb_Catch");
        if (PlayerSpawnPositionHandler.CompOf(to.Player) is { isHoldingBomb: true })
            to.UpdatePlayerState(isHot ? DPGPlayerState.PassTheBombHotterBombReceiveState : DPGPlayerState.PassTheBombClamBombReceiveState, true);
        yield return Wait.Seconds(kReady);
        if (PartyRoom.FigureOf(PlayerSpawnPositionHandler.NextOf(to.Player)?.Id) is { } next && to.IsAlive()) FaceTo(to, next);
        Catching.Remove(to.PlayerId);
    }

    static void FaceTo(DPGPlayerController who, DPGPlayerController other) =>
        who.Face(other.Node.WorldPosition.X > who.Node.WorldPosition.X ? Direction.RIGHT : Direction.LEFT);

    void Remove(string receiver)
    {
        if (mFlying.Remove(receiver, out var bomb) && bomb.IsAlive()) bomb.Destroy();
    }

    public void Clear()
    {
        // Comes first, as a routine still in its wind-up would otherwise launch a bomb after the
        // clearing.
        StopRoutines();
        foreach (string receiver in mFlying.Keys.ToArray()) Remove(receiver);
        Catching.Clear();
    }
}
