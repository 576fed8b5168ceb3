using Server.Rooms.Deduction.Bots;

namespace Server.Rooms.Deduction.Prison;

/// <summary>The bots of the prison, robbers and cops.</summary>
sealed class Inmates(CopsMatch match) : Troop<Bot>(match)
{
    readonly Phrases mPhrases = new(match.Room.World.Content, "QuickChatJailBreak");

    public CopsMatch Match { get; } = match;
    public CopsRules.BotRules Rules { get; } = match.Rules.Bots;

    protected override bool Stands(Suspect suspect) => true;

    protected override bool MayWalk(Suspect suspect) =>
        suspect.IsDevil ? Match.Now >= Match.Of(suspect).BusyUntil : !Match.Maze.Has(suspect) || Match.Maze.HasStarted;

    protected override float PaceOf(Bot bot) => bot is Robber racer && Match.Maze.Has(bot.Me) ? racer.RacePace : 1;

    protected override Bot Make(Suspect suspect) => suspect.IsDevil ? new Guard(this, suspect) : new Robber(this, suspect);

    public override void Step()
    {
        // Gates open and people are locked up: what was a way may be none any more.
        foreach (Bot bot in Bots)
            if (bot.Me.IsPlaying) bot.Legs.Map = Match.WaysOf(bot.Me);
        base.Step();
    }

    /// <summary>He wakes up somewhere else.</summary>
    public void WasLed(Suspect who) => Of(who)?.Restart();

    public void SawCapture(Suspect cop, Suspect robber)
    {
        Of(cop)?.Restart();
        Of(robber)?.Restart();
        if (robber.IsBot) Say(robber, "Caught");
    }

    public void SawRelease(Suspect robber) => Of(robber)?.Restart();

    void Say(Suspect who, string about)
    {
        if (Match.Chance.NextDouble() > Rules.Says || !Rules.Lines.TryGetValue(about, out string[]? lines)) return;
        string line = mPhrases[lines[Match.Chance.Next(lines.Length)]];
        Match.Room.Later.After(0.8 + Match.Chance.NextDouble(), () =>
        {
            if (!who.HasLeft && Match.IsRunning) Match.Room.Say(who.Seat, line);
        });
    }
}
