namespace Engine;

/// <summary>How the server can be reached. Carrier is a mobile connection.</summary>
public enum Network { None, Carrier, Local }
