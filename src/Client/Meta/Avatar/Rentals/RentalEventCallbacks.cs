namespace Client;

public delegate void OnRentalExpiredDel(string rentalId, string itemId);

/// <summary>Reports to screens that a rental has ended.</summary>
public static class RentalEventCallbacks
{
    /// <summary>Called with the ids of the rental and of the item, after the player's data has been fetched again.</summary>
    public static OnRentalExpiredDel? OnRentalExpired;

    public static void Raise(string rentalId, string itemId)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(OnRentalExpired)) Safely.Call<string, string>(listener.Invoke, rentalId, itemId);
    }
}
