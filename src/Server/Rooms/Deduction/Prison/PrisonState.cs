using Server.Rooms.Classic;

namespace Server.Rooms.Deduction.Prison;

/// <summary>State of a player in the prison: where they are held, and until when they can neither touch others nor be touched.</summary>
public sealed class PrisonState(Suspect who)
{
    public Suspect Who { get; } = who;

    /// <summary>"C1" to "C10" while the player is captured; otherwise empty.</summary>
    public string Cell { get; set; } = "";
    public bool IsCaptured => Cell.Length > 0;
    public DateTimeOffset CapturedAt { get; set; }

    /// <summary>When the player was last freed, or when the match began.</summary>
    public DateTimeOffset FreeSince { get; set; }

    /// <summary>
    /// Time until which the player can neither touch others nor be touched. It is set for robbers who were just captured or freed, and for cops who have
    /// just captured one. Otherwise, it is the default value.
    /// </summary>
    public DateTimeOffset OutOfReachUntil { get; set; }

    /// <summary>True while the player can neither touch others nor be touched. <see cref="CopsMatch"/> resets the time once it has passed.</summary>
    public bool IsInvincible => OutOfReachUntil != default;

    /// <summary>When the cop last heard of a crime, or when the match began.</summary>
    public DateTimeOffset HeardAt { get; set; }

    /// <summary>
    /// True from when a captured robber steps onto the trapdoor of the maze until they step off it, are freed, or are brought back from the race.
    /// </summary>
    public bool IsOnDoor { get; set; }
}
