namespace Server;

/// <summary>An account that somebody looks at: nobody changes anything in it, and of its record only what others see is there.</summary>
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
