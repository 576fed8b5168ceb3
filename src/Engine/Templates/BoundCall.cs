namespace Engine;

/// <summary>A handler that a template bound by name, as in <c>tapped="#Door.Open"</c>.</summary>
sealed class BoundCall;
