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
        int currentRound = bots.Max(RoundOf);
        // If even the bot that has waited longest had its turn in this round, all of them had.
        bool isRoundOver = RoundOf(next) == currentRound;
        mRounds[next.Id] = isRoundOver ? currentRound + 1 : currentRound;
        return next;
    }

    int RoundOf(RoomPlayer bot) => mRounds.GetValueOrDefault(bot.Id);
}
