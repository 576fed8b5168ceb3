namespace Client;

/// <summary>The stats of a hero or a weapon, by their <see cref="StatId"/>.</summary>
public interface IItemStats
{
    void SetStat(string property, Stat stat);
    Stat GetStat(string property);
    Dictionary<string, Stat> GetAllStats();

    /// <summary>Takes over the table of another object without copying it, so later changes show in both.</summary>
    void Copy(IItemStats other);

    /// <summary>Adds the stats of another object. Their current values become base values without modifiers.</summary>
    void SetStatValueAsBase(IItemStats other);
}
