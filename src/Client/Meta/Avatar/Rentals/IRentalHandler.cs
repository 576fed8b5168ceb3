namespace Client;

/// <summary>Has a rental paid in one way.</summary>
public interface IRentalHandler
{
    RentalType Type { get; }

    /// <summary>The callback is answered once, with whether the thing is the player's for a while; null if he thought better of it.</summary>
    void Rent(string itemId, RentalOption opn, string uiName, string uiLocation, Action<bool?> callback);
    bool CanUseForRenting { get; }
}
