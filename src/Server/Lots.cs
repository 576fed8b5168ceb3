namespace Server;

/// <summary>Draws lots.</summary>
static class Lots
{
    /// <summary>Somewhere between the first number and the second.</summary>
    public static double Between(this Random chance, double[] range) => range[0] + chance.NextDouble() * (range[1] - range[0]);

    /// <summary>One of the candidates, each as likely as his weight.</summary>
    public static T Pick<T>(this Random chance, IEnumerable<T> candidates, Func<T, double> weight)
    {
        var left = chance.NextDouble() * candidates.Sum(weight);
        foreach (var candidate in candidates)
            if ((left -= weight(candidate)) < 0)
                return candidate;
        return candidates.Last();
    }
}
