namespace Client;

/// <summary>A figure that a pet can follow, and what the pet has to know about it.</summary>
public interface IPetOwner
{
    Node Node { get; }
    string PlayerId { get; }
    bool IsMe { get; }

    /// <summary>Id of the equipped pet; null if the player has no pet with them.</summary>
    string? PetId { get; }
    bool Lives { get; }

    /// <summary>Where the pet should be. Usually that is with its owner.</summary>
    Vector2 PetPlace => Node.WorldPosition;

    /// <summary>False while the owner is hidden, since the pet would give them away. A pet that does a task stays visible.</summary>
    bool ShowsPet { get; }

    /// <summary>True while the pet does a task, and doesn't follow its owner.</summary>
    bool IsPetDoingTask { get; }
    bool IsLeaving { get; }

    /// <summary>True while something tall covers the owner. The pet then comes closer, so that it is covered, too.</summary>
    bool IsBehindHiding => false;
}
