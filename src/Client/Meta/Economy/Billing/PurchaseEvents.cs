using Api;

namespace Client;

/// <summary>Something was bought in the pretend store.</summary>
public delegate void OnPurchaseDel(StoreItem storeItem, UIInteractionData? via, IEnumerable<Reward>? rewards);

/// <summary>The store has named its prices.</summary>
public delegate void OnProductsRetrievedDel();

/// <summary>Nothing was bought there; the transaction's id may be empty.</summary>
public delegate void OnPurchaseFailDel(string prodId, string transactionId, VLPurchaseFailureReason failureReason, StoreItem? storeItem);
