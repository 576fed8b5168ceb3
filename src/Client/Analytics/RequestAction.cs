namespace Tarsel.Analytics;

/// <summary>What happened to a request between two players.</summary>
public enum RequestAction { Sent, Received, Accepted }
