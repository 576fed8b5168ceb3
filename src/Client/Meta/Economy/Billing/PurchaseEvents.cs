using Api;

namespace Client;

/// <summary>Called after a successful purchase in the pretend store.</summary>
public delegate void OnPurchaseDel(StoreItem storeItem, UIInteractionData? via, IEnumerable<Reward>? rewards);

/// <summary>Called when the products of the pretend store are known.</summary>
public delegate void OnProductsRetrievedDel();

/// <summary>Called after a purchase in the pretend store has failed or was cancelled. The transaction id is always empty.</summary>
public delegate void OnPurchaseFailDel(string prodId, string transactionId, VLPurchaseFailureReason failureReason, StoreItem? storeItem);
