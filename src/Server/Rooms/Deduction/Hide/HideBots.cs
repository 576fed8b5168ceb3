using System.Numerics;
using Protocol.Rooms;
using Server.Rooms.Deduction.Bots;

namespace Server.Rooms.Deduction.Hide;

/// <summary>The bots of hide-and-seek, on both sides.</summary>
sealed class HideBots(HideMatch match) : BotGroup<Bot>(match)
{
    public HideMatch Match { get; } = match;
    public HideBotRules.BotRules Rules { get; } = match.Room.Numbers<HideBotRules>().Bots;
    readonly Shouts mShouts = new(match, "QuickChatHideSeek");

    /// <summary>Whether the figure stands on the map, and not in a hiding place.</summary>
    protected override bool Stands(Suspect suspect) => Match.Places.Of(suspect) is null;

    protected override bool MayWalk(Suspect suspect) => base.MayWalk(suspect) && !(suspect.IsDevil && Match.Rests(suspect));

    protected override float PaceOf(Bot bot) => base.PaceOf(bot) * ChasePaceOf(bot, Rules.Newcomers);

    protected override Bot Make(Suspect suspect) => suspect.IsDevil ? new Seeker(this, suspect) : new Hider(this, suspect);

    /// <summary>Whether the seekers among the bots ignore a player. Newcomers are left alone at first, to find out what the game is about.</summary>
    public bool Spares(Suspect prey) => Match.SecondsSought < Rules.SparesNewcomers && IsNew(prey, Rules.Newcomers);

    /// <summary>Lets the nearest seeker hear a noise. If the nearest one is a player and not a bot, no seeker is sent there.</summary>
    public void Hear(Vector2 noise)
    {
        Suspect? nearest = Match.Devils.MinBy(devil => Vector2.Distance(devil.Place, noise));
        if (nearest is not null && Of(nearest) is Seeker seeker) seeker.Hear(noise);
    }

    /// <summary>Lets a seeker hear some of the finished tasks. If a seeker came each time, hiders would stop doing tasks.</summary>
    public void HearWork(Vector2 noise)
    {
        if (Match.Chance.NextDouble() < Rules.SeekerFollows) Hear(noise);
    }

    /// <summary>Called when a seeker has caught a hider, who no longer counts as one of the pumbles. The hider and another bot may shout.</summary>
    public void SawCatch(Suspect seeker, Suspect hider)
    {
        Of(hider)?.BecomeGhost();
        Of(seeker)?.Restart();
        if (hider.IsBot) mShouts.Shout(hider, chance: Rules.Says, Rules.Lines.Caught);
        Suspect? randomBot = Match.Pumbles.Where(s => s.IsBot).MinBy(_ => Match.Chance.Next());
        if (randomBot is not null) mShouts.Shout(randomBot, chance: Rules.Says, Rules.Lines.Warns);
    }
}
