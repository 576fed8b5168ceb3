namespace Client;

/// <summary>State of an item that can be rented: not rented yet, rented and equipped, or rented and not equipped.</summary>
public enum RentViewState { AvailableToRent, Equipped, Equip }
