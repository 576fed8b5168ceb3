namespace Client;

/// <summary>Why nothing was bought.</summary>
public enum VLPurchaseFailureReason
{
    None = -1, PurchasingUnavailable, ExistingPurchasePending, ProductUnavailable,
    SignatureInvalid, UserCancelled, PaymentDeclined, DuplicateTransaction, Unknown,
    VerificationFailed, InsufficientFunds,
}
