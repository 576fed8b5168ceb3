namespace Client;

/// <summary>Whether a purchase could be paid.</summary>
public enum PurchaseCheckStatus { CanPurchase, LessCurrency, NotAllowed }
