using QZ_MiniTasks;

namespace Client;

/// <summary>What the devil is doing on his platform.</summary>
public enum DevilState { None, Idle, Start, Loop, End, Angry, Throw, Entry }

/// <summary>The devil of Floor is Lava. He plays the guitar while the wheel turns, and ends with a lightning strike.</summary>
public sealed class FLDevilScript : Component
{
    const float kRiseHeight = 0.5f, kRiseTime = 2;

    [Field] MapView mMap = null!;

    bool mIsUp;

    public DevilState pCurrPlayerState { get; private set; }

    /// <summary>Lets the devil rise on his platform, unless he is there already.</summary>
    public void DevilEntry()
    {
        if (mIsUp) return;
        QZ_SoundManager.Instance.PlayAudioClip("Devil_Entry");
        Rise(kRiseTime);
        UpdatePlayerState(DevilState.Entry);
    }

    /// <summary>Shows the devil at once, for players who have missed his entry.</summary>
    public void Appear()
    {
        if (!mIsUp) Rise(time: 0);
    }

    void Rise(float time)
    {
        mIsUp = true;
        foreach (var devil in mMap.All("HumanAnim")) devil.Active = true;
        foreach (var platform in mMap.All("mDevilMoveablePlatform")) platform.MoveTo(x: null, platform.Position.Y + kRiseHeight, time);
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
        if (mMap.All("HumanAnim").FirstOrDefault()?.GetBelow<Skeleton>(includeInactive: true) is not { } body) return;
        var played = body.Play(track: 0, clip, loop: inState is DevilState.Idle or DevilState.Loop);
        if (next == DevilState.None) return;
        played.Completed += () =>
        {
            if (pCurrPlayerState == inState) UpdatePlayerState(next);
        };
    }
}
