namespace Conditions;

/// <summary>Thrown when a condition can't be evaluated with the given statistics. The inner exception says why.</summary>
public sealed class EvaluationException(Exception cause) : Exception(cause.Message, cause);
