using Server.Rooms.Deduction.Bots;

namespace Server.Rooms.Deduction;

/// <summary>Lets bots write short messages in the chat when something happens in the match.</summary>
sealed class Shouts(DeductionMatch match, string quickChat)
{
    /// <summary>Seconds that a bot seems to spend typing: the minimum, and the most that chance adds to it.</summary>
    const double kMinTypingTime = 0.8, kExtraTypingTime = 1;

    readonly Phrases mPhrases = new(match.Room.World.Content, quickChat);

    /// <param name="chance">Chance that the bot writes anything. It should be low, since the chat is for the players.</param>
    /// <param name="lines">Ids of quick-chat messages, of which the bot writes one at random.</param>
    public void Shout(Suspect who, double chance, string[] lines)
    {
        if (match.Chance.NextDouble() > chance) return;
        string line = mPhrases[lines[match.Chance.Next(lines.Length)]];
        match.Room.Later.After(kMinTypingTime + kExtraTypingTime * match.Chance.NextDouble(), () =>
        {
            if (!who.HasLeft && match.IsRunning) match.Room.Say(who.Seat, line);
        });
    }
}
