namespace Client;

public static class RentalEventCallbacks
{
    /// <summary>The rental and the thing that went back; the player's record knows of it already.</summary>
    public static Action<string, string>? OnRentalExpired;
}
