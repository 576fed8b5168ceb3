namespace Client;

/// <summary>Called when the player's cohorts are first received, and whenever they have changed.</summary>
public delegate void OnCohortUpdatedDel(List<string> cohorts);
