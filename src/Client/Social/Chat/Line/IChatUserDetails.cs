namespace Tarsel.Chat;

/// <summary>What he lets his friends know of himself.</summary>
public interface IChatUserDetails
{
    /// <summary>UTC seconds.</summary>
    long LastSignInTime { get; set; }
    string StatusMsg { get; set; }

    /// <summary>The way into his room, if he is in one that can be joined.</summary>
    IReadOnlyDictionary<string, object?> StatusDetails { get; set; }
}
