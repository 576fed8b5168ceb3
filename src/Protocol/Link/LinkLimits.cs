namespace Protocol;

/// <summary>Limits of the realtime link: for what may be sent, and for how slow or silent the other side may be.</summary>
public static class LinkLimits
{
    /// <summary>Largest frame that a client may send, in bytes. The ids of a thousand friends whose status the chat follows must fit.</summary>
    public const int FromClient = 32 * 1024;

    /// <summary>Largest frame that a server may send, in bytes. The state of a full room is many times smaller.</summary>
    public const int FromServer = 1024 * 1024;

    /// <summary>Number of levels to which objects may be nested.</summary>
    public const int Depth = 16;

    /// <summary>Longest key and longest name of a frame, in bytes.</summary>
    public const int KeyBytes = 255;

    /// <summary>Bytes that may wait for a slow reader before the connection is given up.</summary>
    public const int WaitingToSend = 8 * 1024 * 1024;

    /// <summary>
    /// Bytes that may wait on all connections of this process together. Beyond that, each connection may only have <see cref="WaitingWhenCrowded"/> waiting.
    /// </summary>
    public const int WaitingInAll = 64 * 1024 * 1024;

    /// <summary>Bytes that may wait on one connection while <see cref="WaitingInAll"/> is exceeded.</summary>
    public const int WaitingWhenCrowded = 128 * 1024;

    /// <summary>Time without a message after which the other side counts as gone. Both sides ping more often.</summary>
    public static readonly TimeSpan Silence = TimeSpan.FromSeconds(20);

    public static readonly TimeSpan Handshake = TimeSpan.FromSeconds(10);
}
