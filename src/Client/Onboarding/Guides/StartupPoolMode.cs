namespace VelMora.Core;

/// <summary>When an <see cref="ObjectPool"/> makes its first copies.</summary>
public enum StartupPoolMode { Awake = 0, Start = 1, CallManually = 2 }
