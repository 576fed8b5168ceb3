namespace Client;

/// <summary>A friend that two players have in common.</summary>
public readonly struct VLMutualFriendContext(int type, IReadOnlyDictionary<string, object?> data)
{
    /// <summary>Type of the <see cref="VLPlayerDescription"/> that lists this friend.</summary>
    public int Type { get; } = type;
    public string UserName { get; } = data.GetValueOrDefault("un") as string ?? "";
    public string DisplayName { get; } = data.GetValueOrDefault("dn") as string ?? "";
    public string PlayerId { get; } = data.GetValueOrDefault("id") as string ?? "";
    public string AvatarUrl { get; } = data.GetValueOrDefault("av") as string ?? "";
}
