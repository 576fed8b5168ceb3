namespace Server.Rooms;

/// <summary>Lets bots take turns to fill seats, so that players meet different ones.</summary>
public sealed class BotRotation(Random chance)
{
    /// <summary>Round in which each bot last had its turn, by the bot's id. Rounds count from 1.</summary>
    readonly Dictionary<string, int> mRounds = [];

    public RoomPlayer? Next(IReadOnlyCollection<RoomPlayer> bots)
    {
        RoomPlayer? next = bots.OrderBy(RoundOf).ThenBy(_ => chance.Next()).FirstOrDefault();
        if (next is null) return null;
        int round = bots.Max(RoundOf);
        // The next bot is one of those that have waited longest. If it had its turn in this round, so had all others.
        bool isRoundOver = RoundOf(next) == round;
        mRounds[next.Id] = isRoundOver ? round + 1 : round;
        return next;
    }

    int RoundOf(RoomPlayer bot) => mRounds.GetValueOrDefault(bot.Id);
}
