namespace Conditions;

/// <summary>Thrown when a text isn't a valid condition.</summary>
public sealed class ParsingException(Exception? cause = null) : Exception(null, cause);
