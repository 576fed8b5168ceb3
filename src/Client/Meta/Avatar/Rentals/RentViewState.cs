namespace Client;

public enum RentViewState { AvailableToRent, Equipped, Equip }
