namespace Server.Rooms.Classic;

/// <summary>What a bot waits for before it goes on with its plan. Plans are iterators that yield this.</summary>
enum WaitFor
{
    /// <summary>The next time that the bot thinks, a quarter of a second later.</summary>
    NextThought,
}
