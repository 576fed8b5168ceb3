namespace Server;

/// <summary>An account as other players see it. It can't be changed, and contains only the public part of the game record.</summary>
public interface ISeenAccount
{
    string Id { get; }
    string ShortId { get; }
    string Username { get; }
    string DisplayName { get; }
    string Country { get; }
    bool IsTester { get; }
    ISeenRecord? Game { get; }
}
