namespace Server.Rooms.Deduction.Bots.Reading;

/// <summary>Sums up several clauses: keeps the strongest claim about the same players, with all rooms and names.</summary>
static class Summary
{
    static readonly SayingKind[] sByWeight =
    [
        SayingKind.Accuses, SayingKind.Contradicts, SayingKind.Doubts, SayingKind.Suspects, SayingKind.Vote, SayingKind.Answers, SayingKind.Defends,
        SayingKind.Saw, SayingKind.Skip, SayingKind.Asks, SayingKind.Talk,
    ];

    public static List<Saying> Of(List<Saying> said)
    {
        List<Saying> claims = [];
        foreach (Saying saying in said)
        {
            int at = claims.FindIndex(known => IsSame(known, saying));
            if (at < 0) claims.Add(saying);
            else claims[at] = Merge(claims[at], saying);
        }
        // "He came out of the cellar and Ida was dead there" puts him near the victim.
        foreach (Saying body in claims.FindAll(TellsOfBody))
        {
            int near = claims.FindIndex(claim => claim.Kind == SayingKind.Suspects && claim.Rooms.Intersect(body.Rooms).Any());
            if (near >= 0) claims[near] = claims[near] with { With = [.. claims[near].With.Union(body.With)] };
        }
        string[] bodyIn = [.. claims.Where(TellsOfBody).SelectMany(claim => claim.Rooms)];
        bool hasMore = claims.Exists(claim => claim.Kind != SayingKind.Asks && (claim.Whom.Length > 0 || claim.Kind == SayingKind.Skip));
        // Next to a claim, a question or vote without a name says nothing new. Only "who was in the kitchen?" still wants an answer.
        if (hasMore)
            claims.RemoveAll(claim => claim is { Whom: [], Asked: null, Query: not Query.Room, Kind: SayingKind.Asks or SayingKind.Vote or SayingKind.Saw });
        // "It isn't her, I was next to her" names the speaker as her witness.
        int alibi = claims.FindIndex(claim => claim is { Kind: SayingKind.Answers, Rooms.Length: 0, With.Length: > 0 });
        int cleared = alibi < 0 ? -1 : claims.FindIndex(claim => claim.Kind == SayingKind.Defends && claim.Whom.ToHashSet().SetEquals(claims[alibi].With));
        if (cleared >= 0)
        {
            claims[cleared] = claims[cleared] with { With = [.. claims[cleared].With.Union(claims[alibi].Whom)] };
            claims.RemoveAt(alibi);
        }
        // "She killed him in the garden, I was right there" only tells where the speaker saw it.
        claims.RemoveAll(claim => claim.Kind == SayingKind.Answers && claims.Exists(other => IsSeenFromThere(other, claim)));
        if (claims.Count > 0 && bodyIn.Length > 0) claims[0] = claims[0] with { BodyIn = bodyIn };
        return claims;
    }

    /// <summary>Whether the claim tells only where a victim lay.</summary>
    static bool TellsOfBody(Saying claim) => claim is { Kind: SayingKind.Saw, Whom.Length: 0, With.Length: > 0 };

    /// <summary>Whether the speaker tells where they were only to show that they are a witness against somebody.</summary>
    static bool IsSeenFromThere(Saying blame, Saying own)
    {
        if (blame.Kind is not (SayingKind.Contradicts or SayingKind.Accuses)) return false;
        return blame.Rooms.Intersect(own.Rooms).Any() || blame.Whom.Intersect(own.With).Any();
    }

    /// <summary>Whether two claims are about the same players, and can be merged.</summary>
    static bool IsSame(Saying one, Saying other)
    {
        if (!one.Whom.ToHashSet().SetEquals(other.Whom) || IsNextStop(one, other)) return false;
        if (one.Kind == other.Kind) return true;
        return one.Whom.Length > 0 && !IsApart(one, other) && !IsApart(other, one);
    }

    /// <summary>Whether two claims about a player can't be merged: a question and an observation, or where the player was not and where they were.</summary>
    static bool IsApart(Saying one, Saying other) => one.Kind switch
    {
        SayingKind.Asks => other.Kind is SayingKind.Saw or SayingKind.Contradicts,
        SayingKind.Contradicts => other.Kind is SayingKind.Saw or SayingKind.Defends or SayingKind.Answers,
        _ => false,
    };

    /// <summary>Whether the speaker goes on to another room: "with Ida in the garden, then alone in the cellar".</summary>
    static bool IsNextStop(Saying one, Saying other)
    {
        if (one.Kind != SayingKind.Answers || other.Kind != SayingKind.Answers) return false;
        return one.Rooms.Length > 0 && other.Rooms.Length > 0 && !one.Rooms.Intersect(other.Rooms).Any();
    }

    static Saying Merge(Saying one, Saying other)
    {
        // "You were there, who was it?" asks for an answer to the last question.
        if (one.Kind == SayingKind.Asks && other is { Kind: SayingKind.Asks, Query: not Query.None })
            one = one with { Query = other.Query, Asked = other.Asked };
        bool isFirstStronger = Array.IndexOf(sByWeight, one.Kind) <= Array.IndexOf(sByWeight, other.Kind);
        Saying stronger = isFirstStronger ? one : other;
        // "Ida is so quiet. Where were you, Ida?" blames and asks
        Saying asks = one.Kind == SayingKind.Asks ? one : other;
        if (stronger.Kind is SayingKind.Suspects && asks.Kind == SayingKind.Asks) stronger = stronger with { Asked = asks.Asked, Query = asks.Query };
        return stronger with { Rooms = [.. one.Rooms.Union(other.Rooms)], With = [.. one.With.Union(other.With).Except(one.Whom)] };
    }
}
