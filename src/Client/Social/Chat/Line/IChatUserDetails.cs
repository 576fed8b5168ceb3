namespace Tarsel.Chat;

/// <summary>What friends can see of a user.</summary>
public interface IChatUserDetails
{
    /// <summary>Time at which the user was last online, in Unix seconds.</summary>
    long LastSignInTime { get; set; }
    string StatusMsg { get; set; }

    /// <summary>The parsed <see cref="StatusMsg"/>: how to join the user's room, or empty.</summary>
    IReadOnlyDictionary<string, object?> StatusDetails { get; set; }
}
