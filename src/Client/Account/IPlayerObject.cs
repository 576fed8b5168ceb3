namespace Client;

/// <summary>An object of the signed-in player, which <see cref="PlayerObjects"/> releases.</summary>
public interface IPlayerObject
{
    object? Value { get; }

    /// <summary>Disposes of the object. The reference to it stays until <see cref="Forget"/> is called.</summary>
    void Release();
    void Forget();
}
