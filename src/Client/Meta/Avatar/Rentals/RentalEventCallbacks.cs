/*
 * Holds the listeners for ended rentals and passes each one the rental's and item's ids
 * separately, through Safely.Call, when RentalManager raises the event.
 */
namespace Client;

public delegate void OnRentalExpiredDel(string rentalId, string itemId);

/// <summary>Reports that a rental has ended.</summary>
public static class RentalEventCallbacks
{
    public static OnRentalExpiredDel? OnRentalExpired;

    public static void Raise(string rentalId, string itemId)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(OnRentalExpired)) Safely.Call<string, string>(listener.Invoke, rentalId, itemId);
    }
}
