using static SgFollowEdge.MaskEdge;

/// <summary>Walks round the areas of a mask, with the area on its right. Rows grow downwards.</summary>
public static class SgFollowEdge
{
    /// <summary>The outline of the area that the rows meet first; empty when there is none.</summary>
    public static Poly2i FollowOneEdge(SgSignal<float> _Mask) =>
        _Mask.Cells().Where(cell => IsArea(_Mask, cell)).Select(cell => FollowOneEdge_LL(_Mask, LeftSideOf(cell))).FirstOrDefault() ?? new();

    /// <summary>The outline of every area and of every hole, except those whose cells all lie on an earlier one.</summary>
    public static List<Poly2i> FindAllEdges(SgSignal<float> _Mask)
    {
        var (outlines, visited) = (new List<Poly2i>(), new SgSignal<bool>(_Mask.GetSize()));
        foreach (var cell in _Mask.Cells())
            if (IsArea(_Mask, cell) && !IsArea(_Mask, cell + new P2i(-1, 0)) && !visited.Get(cell))
            {
                outlines.Add(FollowOneEdge_LL(_Mask, LeftSideOf(cell)));
                visited.SetLPnt(outlines[^1].m_LP, true);
            }
        return outlines;
    }

    /// <summary>From the left side of a cell upwards, until the walk is there again.</summary>
    public static Poly2i FollowOneEdge_LL(SgSignal<float> _Mask, MaskEdge _StartPnt)
    {
        var (outline, edge) = (new Poly2i { m_LP = { _StartPnt.pnt } }, _StartPnt.Clone());
        // No walk that closes passes any of a cell's four sides twice.
        for (var steps = 0; steps <= 4 * _Mask.GetNb(); steps++)
        {
            if (Enumerable.Range(0, 3).Select(edge.next).FirstOrDefault(next => IsArea(_Mask, next.pnt)) is not { } taken)
                return outline;
            if (taken.pnt != outline.Last())
                outline.m_LP.Add(taken.pnt);
            edge.Copy(taken);
            if (edge.pnt == _StartPnt.pnt && edge.sens == Sens.from_under)
                return outline;
        }
        Log.Error("FollowEdge BUG too many pass");
        return new();
    }

    static bool IsArea(SgSignal<float> mask, P2i cell) => mask.GetRect2i().Contains(cell) && mask.Get(cell) > 0;

    static MaskEdge LeftSideOf(P2i cell) => new(cell, MaskEdge.Type.roi_is_right, Sens.from_under);

    /// <summary>One step of the walk: a side of a cell, and the direction in which it is passed.</summary>
    public sealed class MaskEdge(P2i _p = default, MaskEdge.Type _t = default, Sens _s = default)
    {
        /// <summary>Where the area lies, seen from the side.</summary>
        public enum Type { roi_is_left, roi_is_right, roi_is_above, roi_is_under }

        /// <summary>Where the walk comes from.</summary>
        public enum Sens { from_left, from_right, from_above, from_under }

        public P2i pnt = _p;
        public Type type = _t;
        public Sens sens = _s;

        public MaskEdge Clone() => new(pnt, type, sens);
        public void Copy(MaskEdge ME) => (pnt, type, sens) = (ME.pnt, ME.type, ME.sens);

        // Both enumerations hold left, right, above and under in the same order.
        public static Type identique(Sens direction) => Enum.IsDefined(direction) ? (Type)direction : default;
        public static Sens identique(Type side) => Enum.IsDefined(side) ? (Sens)side : default;
        public static Type inverse(Sens direction) => (Type)((int)identique(direction) ^ 1);
        public static Sens inverse(Type side) => (Sens)((int)identique(side) ^ 1);

        public static P2i pnt_next(Sens direction) => direction switch
        {
            Sens.from_left => new(1, 0),
            Sens.from_right => new(-1, 0),
            Sens.from_above => new(0, 1),
            _ => new(0, -1),
        };

        public static P2i pnt_diagonal(Sens direction, Type side) => new(
            direction == Sens.from_left || side == Type.roi_is_left ? 1 : -1,
            direction == Sens.from_above || side == Type.roi_is_above ? 1 : -1);

        /// <summary>The next step: 0 turns outwards, 1 goes straight on, 2 turns round this cell.</summary>
        public MaskEdge next(int num)
        {
            switch (num)
            {
                case 0: return new(pnt + pnt_diagonal(sens, type), inverse(sens), identique(type));
                case 1: return new(pnt + pnt_next(sens), type, sens);
                case 2: return new(pnt, identique(sens), inverse(type));
                default:
                    Log.Error("Il n'est pas possible de calculer Type.roi_edge::next avec une valeur negative ou strictement superieure a 2\n");
                    return new();
            }
        }
    }
}
