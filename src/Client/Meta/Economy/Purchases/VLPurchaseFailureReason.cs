/*
 * Gives purchase callbacks a reason beside the status.
 */
namespace Client;

/// <summary>Why a purchase failed.</summary>
public enum VLPurchaseFailureReason
{
    /// <summary>
    /// Counting starts at -1, so the default value is PurchasingUnavailable (0), not None.
    /// </summary>
    None = -1, PurchasingUnavailable, ExistingPurchasePending, ProductUnavailable,
    SignatureInvalid, UserCancelled, PaymentDeclined, DuplicateTransaction, Unknown,
    VerificationFailed, InsufficientFunds,
}
