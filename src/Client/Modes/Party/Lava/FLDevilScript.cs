using QZ_MiniTasks;

namespace Client;

/// <summary>What the devil on his platform does.</summary>
public enum DevilState { None, Idle, Start, Loop, End, Angry, Throw, Entry }

/// <summary>The devil plays his guitar while the wheel turns, and ends with a strike.</summary>
public sealed class FLDevilScript : Component
{
    const float kRises = 0.5f, kRiseTime = 2;

    [Field] MapView mMap = null!;

    bool mIsUp;

    public DevilState pCurrPlayerState { get; private set; }

    /// <summary>Comes up with his platform.</summary>
    public void DevilEntry()
    {
        if (mIsUp) return;
        QZ_SoundManager.Instance.PlayAudioClip("Devil_Entry");
        Rise(kRiseTime);
        UpdatePlayerState(DevilState.Entry);
    }

    /// <summary>For who has missed his entry.</summary>
    public void Appear()
    {
        if (!mIsUp) Rise(0);
    }

    void Rise(float time)
    {
        mIsUp = true;
        foreach (var devil in mMap.All("HumanAnim")) devil.Active = true;
        foreach (var platform in mMap.All("mDevilMoveablePlatform")) platform.MoveTo(null, platform.Position.Y + kRises, time);
    }

    public void UpdatePlayerState(DevilState inState)
    {
        if (inState == pCurrPlayerState) return;
        pCurrPlayerState = inState;
        var (clip, next) = inState switch
        {
            DevilState.Start => ("guitar_play_start", DevilState.Loop),
            DevilState.Loop => ("guitar_play_loop", DevilState.None),
            DevilState.End => ("guitar_play_end", DevilState.Throw),
            DevilState.Angry => ("guitar_angry", DevilState.Idle),
            DevilState.Throw => ("guitar_shock", DevilState.None),
            DevilState.Entry => ("guitar_entry", DevilState.Idle),
            _ => ("guitar_idle", DevilState.None),
        };
        if (mMap.All("HumanAnim").FirstOrDefault()?.GetBelow<Skeleton>(true) is not { } body) return;
        var played = body.Play(0, clip, inState is DevilState.Idle or DevilState.Loop);
        if (next == DevilState.None) return;
        played.Completed += () =>
        {
            if (pCurrPlayerState == inState) UpdatePlayerState(next);
        };
    }
}
