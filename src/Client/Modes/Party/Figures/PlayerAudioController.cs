using QZ_MiniTasks;

namespace Client;

/// <summary>Plays the footsteps of the local player.</summary>
public sealed class PlayerAudioController : Component
{
    [Field] Sound mWalk_CorridorClip = null!;

    DPGPlayerState mLastState;

    protected override void OnDisabled() => PlayPlayerWalkSounds(DPGPlayerState.None);

    /// <summary>Starts or stops the footsteps when the player's state changes. Despite the name, they sound the same on every floor.</summary>
    public void CheckPlayerBaseFloorAndPlayAudio(DPGPlayerState inState)
    {
        if (inState == mLastState || !PartyRoom.IsRunning) return;
        PlayPlayerWalkSounds(inState);
    }

    void PlayPlayerWalkSounds(DPGPlayerState inState)
    {
        bool walked = IsWalk(mLastState), walks = IsWalk(inState);
        mLastState = inState;
        if (walks && !walked) QZ_SoundManager.Instance.PlayPlayerRelatedAudio(mWalk_CorridorClip, shouldLoop: true);
        else if (walked && !walks) QZ_SoundManager.Instance.StopAudioClip(QZ_AudioSourceFor.ePlayerMovementSource);
    }

    static bool IsWalk(DPGPlayerState state) => state is DPGPlayerState.Walk or DPGPlayerState.Run;
}
