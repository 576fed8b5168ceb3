namespace QZ_MiniTasks;

/// <summary>Names one of the game's five lasting sound sources.</summary>
public enum QZ_AudioSourceFor { eAudioSource_1, eAudioSource_2, ePlayerMovementSource, eBgMusicSource, eSabotage }
