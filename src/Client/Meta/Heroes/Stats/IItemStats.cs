namespace Client;

/// <summary>The stats of a hero or a weapon, by their <see cref="StatId"/>.</summary>
public interface IItemStats
{
    void SetStat(string property, Stat stat);
    Stat GetStat(string property);
    Dictionary<string, Stat> GetAllStats();
    void Copy(IItemStats other);
    void SetStatValueAsBase(IItemStats other);
}
