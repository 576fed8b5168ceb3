namespace Client;

/// <summary>Whether the player could pay for a purchase.</summary>
public enum PurchaseCheckStatus { CanPurchase, LessCurrency, NotAllowed }
