namespace Client;

public delegate void OnRentalExpiredDel(string itemId, string appliedTo);

/// <summary>Tells whoever shows a thing that it was only lent.</summary>
public static class RentalEventCallbacks
{
    /// <summary>The rental and the thing that went back; the player's record knows of it already.</summary>
    public static OnRentalExpiredDel? OnRentalExpired;

    public static void Raise(string itemId, string appliedTo)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(OnRentalExpired)) Safely.Call<string, string>(listener.Invoke, itemId, appliedTo);
    }
}
