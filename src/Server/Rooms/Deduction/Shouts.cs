using Server.Rooms.Deduction.Bots;

namespace Server.Rooms.Deduction;

/// <summary>Lets bots write short messages in the chat when something happens in the match.</summary>
sealed class Shouts(DeductionMatch match, string quickChat)
{
    /// <summary>Seconds that a bot seems to need for typing: at least the first number, and up to the second one in addition.</summary>
    const double kMinTypingTime = 0.8, kExtraTypingTime = 1;

    readonly Phrases mPhrases = new(match.Room.World.Content, quickChat);

    /// <param name="often">Chance that the bot writes anything. It should be low, since the chat is for the players.</param>
    /// <param name="lines">Ids of quick-chat messages, of which the bot writes one at random.</param>
    public void Shout(Suspect who, double often, string[] lines)
    {
        if (match.Chance.NextDouble() > often) return;
        string line = mPhrases[lines[match.Chance.Next(lines.Length)]];
        match.Room.Later.After(kMinTypingTime + kExtraTypingTime * match.Chance.NextDouble(), () =>
        {
            if (!who.HasLeft && match.IsRunning) match.Room.Say(who.Seat, line);
        });
    }
}
