namespace Client;

/// <summary>How a purchase went.</summary>
public enum PurchaseStatus { Success, Cancelled, Failure, Started }
