namespace Client;

/// <summary>Why a mode can't be played.</summary>
public enum ModeLockType { eNone, eComingSoon, eIQBasedLock, eAvaiableInPublicOnly, eAvaiableInPrivateOnly }
