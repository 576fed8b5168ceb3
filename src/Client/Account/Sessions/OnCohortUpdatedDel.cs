namespace Client;

/// <summary>Called when the backend has put the player into other cohorts.</summary>
public delegate void OnCohortUpdatedDel(List<string> cohorts);
