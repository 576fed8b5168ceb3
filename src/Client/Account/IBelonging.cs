namespace Client;

/// <summary>Something that goes when its player does.</summary>
public interface IBelonging
{
    object? Thing { get; }

    /// <summary>It stops what it has begun.</summary>
    void End();
    void Forget();
}
