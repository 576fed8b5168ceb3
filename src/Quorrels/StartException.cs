using Server;

namespace Quorrels;

/// <summary>Why the game can't start, in one sentence for the player.</summary>
sealed class StartException(string message, Exception? cause = null) : Exception(message, cause)
{
    /// <summary>Something failed in that folder. Where its disk is full nothing else is worth telling.</summary>
    internal static StartException In(string folder, Exception error, string otherwise) => new(DiskFullException.IsBehind(error)
        ? $"The disk is full. Nothing that was saved is lost: make some megabytes of room for {folder} and start again."
        : otherwise, error);
}
