namespace Conditions;

/// <summary>A text is no condition.</summary>
public sealed class ParsingException(Exception? cause = null) : Exception(null, cause);
