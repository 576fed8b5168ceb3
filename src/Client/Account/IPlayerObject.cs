namespace Client;

/// <summary>An object of the signed-in player. It is released when another account signs in or the game ends.</summary>
public interface IPlayerObject
{
    object? Value { get; }

    /// <summary>Disposes of the object. The reference to it stays until <see cref="Forget"/> is called.</summary>
    void Release();
    void Forget();
}
