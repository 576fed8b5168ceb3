namespace Client;

/// <summary>What a rental is paid with.</summary>
public enum RentalType { None, Ad, Currency }
