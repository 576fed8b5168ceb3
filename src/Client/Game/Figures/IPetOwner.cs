namespace Client;

/// <summary>Somebody whom a pet may follow, and what it may show of him.</summary>
public interface IPetOwner
{
    Node Node { get; }
    string PlayerId { get; }
    bool IsMe { get; }

    /// <summary>What he wears in the slot for pets; null for who has none with him.</summary>
    string? PetId { get; }
    bool Lives { get; }

    /// <summary>Where it comes to him, or mourns him.</summary>
    Vector2 PetPlace => Node.WorldPosition;

    /// <summary>Its owner can be seen, so that it betrays nobody.</summary>
    bool ShowsPet { get; }

    /// <summary>It works somewhere and does not follow.</summary>
    bool IsPetDoingTask { get; }
    bool IsLeaving { get; }

    /// <summary>Something tall covers him, and it must cover his pet too.</summary>
    bool IsBehindHiding => false;
}
