using QZ_MiniTasks;

namespace Client;

/// <summary>My steps at the party.</summary>
public sealed class PlayerAudioController : Component
{
    [Field] Sound mWalk_CorridorClip = null!;

    DPGPlayerState mHeard;

    protected override void OnDisabled() => PlayPlayerWalkSounds(DPGPlayerState.None);

    public void CheckPlayerBaseFloorAndPlayAudio(DPGPlayerState inState)
    {
        if (inState == mHeard || !PartyRoom.IsRunning) return;
        PlayPlayerWalkSounds(inState);
    }

    void PlayPlayerWalkSounds(DPGPlayerState inState)
    {
        bool walked = IsWalk(mHeard), walks = IsWalk(inState);
        mHeard = inState;
        if (walks && !walked) QZ_SoundManager.Instance.PlayPlayerRelatedAudio(mWalk_CorridorClip, true);
        else if (walked && !walks) QZ_SoundManager.Instance.StopAudioClip(QZ_AudioSourceFor.ePlayerMovementSource);
    }

    static bool IsWalk(DPGPlayerState state) => state is DPGPlayerState.Walk or DPGPlayerState.Run;
}
