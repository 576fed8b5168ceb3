namespace Conditions;

/// <summary>A condition makes no sense for the statistics that it was given; the cause says why.</summary>
public sealed class EvaluationException(Exception cause) : Exception(cause.Message, cause);
