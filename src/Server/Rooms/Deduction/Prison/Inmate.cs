using Server.Rooms.Classic;

namespace Server.Rooms.Deduction.Prison;

/// <summary>Where somebody in the prison is held, and what nobody may do to him for a moment.</summary>
public sealed class Inmate(Suspect who)
{
    public Suspect Who { get; } = who;

    /// <summary>"C1" to "C10" while he is caught.</summary>
    public string Cell { get; set; } = "";
    public bool IsCaptured => Cell.Length > 0;
    public DateTimeOffset CapturedAt { get; set; }

    /// <summary>Since he was last let out, or since it began.</summary>
    public DateTimeOffset FreeSince { get; set; }

    /// <summary>Until then he touches nobody, and nobody him: just let out, or a cop with his hands full. Everybody sees it.</summary>
    public DateTimeOffset SafeUntil { get; set; }

    /// <summary>When a cop last heard of a crime.</summary>
    public DateTimeOffset HeardAt { get; set; }

    /// <summary>He stands on the trapdoor of the maze.</summary>
    public bool IsOnDoor { get; set; }
}
