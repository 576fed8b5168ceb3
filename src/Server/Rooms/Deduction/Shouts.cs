using Server.Rooms.Deduction.Bots;

namespace Server.Rooms.Deduction;

/// <summary>What bots call out when something happens to them.</summary>
sealed class Shouts(DeductionMatch match, string quickChat)
{
    /// <summary>Seconds in which somebody types a word or two.</summary>
    const double kTypes = 0.8, kTypesLonger = 1;

    readonly Phrases mPhrases = new(match.Room.World.Content, quickChat);

    /// <param name="often">Only now and then: the chat is for the players.</param>
    /// <param name="lines">One of these, by their ids.</param>
    public void Shout(Suspect who, double often, string[] lines)
    {
        if (match.Chance.NextDouble() > often) return;
        string line = mPhrases[lines[match.Chance.Next(lines.Length)]];
        match.Room.Later.After(kTypes + kTypesLonger * match.Chance.NextDouble(), () =>
        {
            if (!who.HasLeft && match.IsRunning) match.Room.Say(who.Seat, line);
        });
    }
}
