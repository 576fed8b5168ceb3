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
        suspect.IsDevil ? Match.Now >= Match.Of(suspect).BusyUntil : base.MayWalk(suspect);

    protected override Bot Make(Suspect suspect) => suspect.IsDevil ? new Guard(this, suspect) : new Robber(this, suspect);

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
