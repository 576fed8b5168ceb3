namespace Client;

/// <summary>One region in the list of servers.</summary>
public sealed class QZ_ServerListItem : ChoiceRow;
