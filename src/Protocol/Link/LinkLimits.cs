namespace Protocol;

/// <summary>What one side of the realtime link accepts from the other before it ends the connection.</summary>
public static class LinkLimits
{
    /// <summary>Largest frame a client may send: the list of a thousand friends, whom he follows in the chat.</summary>
    public const int FromClient = 32 * 1024;

    /// <summary>Largest frame a server may send: a full room with all its actors fits many times.</summary>
    public const int FromServer = 1024 * 1024;

    /// <summary>Objects inside objects.</summary>
    public const int Depth = 16;

    /// <summary>Characters of a key or command name, in bytes.</summary>
    public const int KeyBytes = 255;

    /// <summary>Bytes that may wait for a slow reader before the connection is given up.</summary>
    public const int WaitingToSend = 8 * 1024 * 1024;

    /// <summary>Bytes that may wait for all readers of this program together. Beyond them each may be behind by no more than some seconds of a match.</summary>
    public const int WaitingInAll = 64 * 1024 * 1024;
    public const int SomeSeconds = 128 * 1024;

    /// <summary>Silence after which the other side counts as gone; both sides ping more often.</summary>
    public static readonly TimeSpan Silence = TimeSpan.FromSeconds(20);

    public static readonly TimeSpan Handshake = TimeSpan.FromSeconds(10);
}
