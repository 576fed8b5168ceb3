namespace Server;

/// <summary>
/// A season or another numbered period, such as a run of an event. Start and end are in Unix seconds, and the end is -1 for an event that never ends.
/// </summary>
public readonly record struct Season(int Number, long Start, long End);
