using System.Numerics;

namespace Server.Rooms.Deduction.Bots;

/// <summary>A bot in the devil hunt: remembers what he saw, talks at the table and votes.</summary>
abstract class Guest(Crew crew, Suspect me) : Bot(crew.Match, me)
{
    public Memory Memory { get; } = new(crew.Match, me, crew.Rules.Suspicion, crew.Rules.Hearsay);
    protected Crew Crew { get; } = crew;
    protected MysteryMatch Match { get; } = crew.Match;
    protected BotRules Rules { get; } = crew.Rules;

    /// <summary>A meeting begins, and what he made of the last one is forgotten.</summary>
    public virtual void SitDown()
    {
    }

    /// <summary>What he has to say at the table, if anything.</summary>
    public abstract Claim? Speak(Gossip gossip);

    /// <summary>Where he was, for the others to check; once that is said, just that it was not him.</summary>
    public Claim Alibi(Gossip gossip) =>
        gossip.Locate(Me, ClaimKind.Place, AllegedPlace(gossip)) is { } place && !gossip.IsOld(place) ? place : new Claim(Me, ClaimKind.Alibi);

    /// <summary>What he says to who blames or asks him.</summary>
    public virtual Claim Answer(Claim claim, Gossip gossip) =>
        claim.Kind == ClaimKind.AsksWhat ? View(gossip)
            : claim.TellsOtherRoom && Memory.Remembers(Me, claim.Where) ? new Claim(Me, ClaimKind.Before) : Alibi(gossip);

    /// <summary>What he says to "what do you think?": where he was himself is no answer to that.</summary>
    protected Claim View(Gossip gossip) =>
        Speak(gossip) is { Whom: not null, IsQuestion: false } view ? view : new Claim(Me, ClaimKind.SawNothing);

    protected virtual Vector2 AllegedPlace(Gossip gossip) => Me.Place;

    /// <summary>A player's id or "SKIP".</summary>
    public abstract string ChooseVote(Gossip gossip);

    protected override void Notice() => Memory.Look();
}
