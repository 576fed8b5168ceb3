namespace QZ_MiniTasks;

/// <summary>The sound sources that exist in all scenes.</summary>
public enum QZ_AudioSourceFor { eAudioSource_1, eAudioSource_2, ePlayerMovementSource, eBgMusicSource, eSabotage }
