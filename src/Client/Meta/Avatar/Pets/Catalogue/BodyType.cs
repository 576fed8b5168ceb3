namespace Client;

/// <summary>The size of a pet.</summary>
public enum BodyType { Small = 1, Medium, Large }
