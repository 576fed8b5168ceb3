namespace Client;

/// <summary>How a purchase went. <see cref="Started"/> means that it was refused because another one is in progress.</summary>
public enum PurchaseStatus { Success, Cancelled, Failure, Started }
