using System.Numerics;
using Server.Rooms.Classic;

namespace Server.Rooms.Deduction.Bots.Speaking;

/// <summary>What a devil thinks and says at a meeting: it tells a consistent story, helps other devils, and blames innocents.</summary>
sealed class Pretender(Guest bot, Gossip gossip, MysteryBots crew) : Stance(bot, gossip, crew)
{
    /// <summary>
    /// The player for whom the devil plans to vote (null for nobody), by the player who is blamed most at the time. The key is the devil itself if nobody else
    /// is blamed most. Plans are kept, so that the devil does what it says.
    /// </summary>
    readonly Dictionary<Suspect, Suspect?> mPlans = [];

    /// <summary>
    /// The place where the devil claims to be. That is the truth, unless a body lies in that room and somebody else has called the meeting: then it is
    /// the place of one of the devil's tasks in a room without a body, if there is any.
    /// </summary>
    protected override Vector2 AllegedPlace()
    {
        string Room(Vector2 place) => Gossip.Locate(Me, ClaimKind.Place, place).Room;
        string[] roomsWithBodies = [.. Match.Suspects.Where(s => s.Body is not null).Select(s => Room(WalkCheck.PlaceOf(s.Body!)))];
        if (Match.Meeting.CalledBy == Me || !roomsWithBodies.Contains(Room(Me.Place))) return Me.Place;
        var placesOfTasks = Me.Chores.SelectMany(chore => Match.Tasks.PlacesOf(chore.Id)).Select(thing => thing.Box.Middle);
        Vector2[] harmlessPlaces = [.. placesOfTasks.Where(place => !roomsWithBodies.Contains(Room(place)))];
        return harmlessPlaces.Length == 0 ? Me.Place : harmlessPlaces[Chance.Next(harmlessPlaces.Length)];
    }

    public override Claim? Case()
    {
        // Nobody changes their mind twice.
        if (Gossip.HasTurned(Me) && Gossip.NamedBy(Me) is { IsPlaying: true } chosen) return Against(chosen);
        // A devil that plans to vote for nobody still keeps its word if it has announced a vote, or claimed to have seen a player near the victim.
        Suspect? target = PlannedTarget() ?? Gossip.PledgeOf(Me);
        return target is null ? null : Against(target);
    }

    /// <summary>
    /// For whom the devil plans to vote, depending on who is blamed most; null for nobody. Makes a plan if there is none yet, or if the planned player is
    /// no longer in the game.
    /// </summary>
    Suspect? PlannedTarget()
    {
        // The devil plans the same whether nobody is blamed or it is blamed itself, so both cases share a key.
        Suspect mostBlamed = Gossip.MostBlamed ?? Me;
        bool hasPlan = mPlans.TryGetValue(mostBlamed, out Suspect? planned);
        bool isTargetGone = planned is { IsPlaying: false };
        if (hasPlan && !isTargetGone) return planned;
        Suspect? target = Plan();
        mPlans[mostBlamed] = target;
        return target;
    }

    /// <summary>
    /// Decides whom to vote for: the player whom the devil itself has blamed, the one whom the others blame, or else an innocent of its own choice. Null
    /// for nobody.
    /// </summary>
    Suspect? Plan()
    {
        if (Gossip.BlamedBy(Me) is { IsPlaying: true } own) return own;
        Suspect? most = Gossip.MostBlamed;
        if (most is { IsDevil: false }) return Chance.NextDouble() < Rules.Devil.Joins ? most : null;
        // If another devil is blamed, that one may still be saved as long as the others are divided.
        bool isOtherDevilLost = most is not null && most != Me && Gossip.IsLost(most);
        if (isOtherDevilLost && Chance.NextDouble() < Rules.Devil.Betrays) return most;
        return Chance.NextDouble() < Rules.Devil.Picks ? Scapegoat() : null;
    }

    protected override Claim? Against(Suspect who)
    {
        // Devils say nothing against each other, unless the other one is blamed most anyway.
        if (who.IsDevil && Gossip.MostBlamed != who) return null;
        var blame = new Claim(Me, ClaimKind.Odd, who);
        // "Otto is right about Ida"
        if (Gossip.AccusersOf(who).FirstOrDefault(by => by != Me) is { } accuser) return blame with { With = accuser, Wording = Wording.Told };
        // The devil can't say that it hasn't seen the player whom it claims to have been with.
        return Place.With == who ? blame : Unseen(who);
    }

    protected override Claim? ChooseNews()
    {
        // A devil that was seen may accuse the witness instead.
        if (Gossip.EyewitnessAgainst(Me) is { IsPlaying: true } witness && Chance.NextDouble() < Rules.Devil.HitsBack)
            return new Claim(Me, ClaimKind.Did, witness);
        if (Gossip.IsBlamed(Me) && Gossip.IsAwaited(Me) && Chance.NextDouble() < Rules.Devil.Answers) return Deny(Place.With);
        if (Chance.NextDouble() > Rules.Devil.Lies) return Idle();
        if (Scapegoat() is not { } scapegoat) return null;
        if (Chance.NextDouble() < Rules.Devil.Invents && InventSighting(scapegoat) is { } sighting) return sighting;
        return Against(scapegoat);
    }

    /// <summary>
    /// The claim that the devil saw a player beside the victim. From then on, the devil also claims to have been there itself. Null if there is no
    /// victim, or if the devil has already named another room.
    /// </summary>
    Claim? InventSighting(Suspect scapegoat)
    {
        if (Gossip.Victim is not { Body: { } body } victim) return null;
        Claim there = Gossip.Locate(Me, ClaimKind.Place, WalkCheck.PlaceOf(body));
        if (HasToldPlace && Place.Room != there.Room) return null;
        ChangePlace(there);
        return new Claim(Me, ClaimKind.Near, scapegoat, victim);
    }

    public override Claim Defend(Claim blame)
    {
        bool hitsBack = blame.Kind == ClaimKind.Did && Chance.NextDouble() < Rules.Devil.HitsBack;
        return hitsBack ? new Claim(Me, ClaimKind.Did, blame.By) { Wording = Wording.You } : base.Defend(blame);
    }

    /// <summary>What the devil says to a player who claims to have been with it. Devils always confirm each other's words.</summary>
    public override Claim Confirm(Claim question)
    {
        if (!question.By.IsDevil) return base.Confirm(question);
        Claim? there = question.Room.Length > 0 ? question : Gossip.AlibiOf(question.By);
        // From now on, this devil claims to have been there, too.
        if (there is not null && !HasToldPlace) ChangePlace(there with { By = Me, Kind = ClaimKind.Place, Whom = null, Wording = null });
        return new Claim(Me, ClaimKind.Clean, question.By) { Wording = Wording.Confirms };
    }

    public override Claim? Notice(Claim alibi)
    {
        if (alibi.By.IsDevil && Place.Room == alibi.Room) return new Claim(Me, ClaimKind.Seen, alibi.By) { Wording = Wording.Confirms };
        return base.Notice(alibi);
    }

    protected override bool MayExpose(Suspect who) => !who.IsDevil;

    protected override bool? Trusts(Suspect who)
    {
        if (who.IsDevil) return true;
        return Gossip.IsBlamed(who) ? false : null;
    }

    /// <summary>The most blamed player if they are innocent, or else one of the three innocents whom the devil has seen last; null if there is none.</summary>
    Suspect? Scapegoat()
    {
        if (Gossip.MostBlamed is { IsPlaying: true, IsDevil: false } blamed) return blamed;
        // A devil can't say that it lost sight of those with whom it claims to have been.
        var candidates = Others.Where(other => !other.IsDevil && !Gossip.MetBy(Me).Contains(other));
        var lastSeen = candidates.OrderByDescending(other => Memory[other].LastSeen).Take(3);
        return lastSeen.OrderBy(_ => Chance.Next()).FirstOrDefault();
    }
}
