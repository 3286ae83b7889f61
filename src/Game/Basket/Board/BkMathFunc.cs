namespace Quillfen.Tallyvale;

/// <summary>Place value in whole numbers: a logarithm would give 1000 three digits.</summary>
public static class BkMathFunc
{
    /// <summary>What one item of a column is worth; column 0 holds the units.</summary>
    public static int GetValueOfColumn(int column)
    {
        var value = 1;
        for (var i = 0; i < column; i++)
            value *= 10;
        return value;
    }

    /// <summary>How many digits a number has; 0 has one.</summary>
    public static int GetNbFigure(int number) => GetColumn(number) + 1;

    /// <summary>The column of a number's leading digit.</summary>
    public static int GetColumn(int number)
    {
        var column = 0;
        while ((number /= 10) != 0)
            column++;
        return column;
    }

    /// <summary>The digit of a number in a column, with the number's sign.</summary>
    public static int GetDigit(int number, int column) => number / GetValueOfColumn(column) % 10;
}
