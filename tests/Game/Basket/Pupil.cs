namespace Quillfen.Tallyvale.Tests;

/// <summary>Works at the open basket as a child does: it only looks, and moves the mouse.</summary>
sealed class Pupil(HeadlessGame game)
{
    public static BkBasket Basket => BkBasket.Inst!;
    public static BkTrayMgr Trays => Basket.GetLevel().m_TrayMgr;
    public static BkHand Hand => Basket.GetLevel().m_Hand;

    public static BkTransfo2 Machine(int column) => Basket.GetLevel().m_TransfoMgr.m_LTransformer[column];

    /// <summary>"M1" is the machine to the left of the tens, "C0" the chest of the units.</summary>
    public static string NameOf(BkTrayBase slot) => slot is BkTransfo2 machine ? $"M{machine.m_ColumnPowerLow}" : $"C{((BkTray)slot).columnPower}";

    public static IEnumerable<ItemBase> Loose(int column, int sign = 1) =>
        Trays[column, 0].itemManager.items.Concat(Trays[column, 1].itemManager.items).Where(item => Math.Sign(item.m_Value) == sign && !item.m_IsInAnimation);

    /// <summary>Presses, and moves over the loose items of a column until it holds so many or can take no more.</summary>
    public void Gather(int column, int count = 10)
    {
        game.Press(Loose(column).First().GetPos());
        for (var tries = 0; tries < 30 && Hand.CountItemInHand() < count && Loose(column).FirstOrDefault() is { } next; tries++)
            Move(next.GetPos());
    }

    public void Drop(Vector3 place)
    {
        Move(place);
        game.Release();
        game.Run(0.8);
    }

    public void Move(Vector3 place)
    {
        game.MoveTo(place);
        game.Step(12);
    }

    /// <summary>Waits for the tutor, and follows it.</summary>
    public void Trace()
    {
        game.RunUntil(static () => Basket.m_ADrawLetter.Exists(IsDrawable));
        var letter = Basket.m_ADrawLetter.Find(IsDrawable)!;
        var area = letter.m_DrawArea;
        game.Step(2);
        foreach (var stroke in area.m_CurrentLetter.m_LStroke)
            Draw(stroke.m_LPntSpline.Select(point => area.Owner.ToWorld(new(point, 0))));
        game.RunUntil(() => !letter.IsWaiting);
        game.Run(0.4);

        static bool IsDrawable(BkDrawLetter area) => area.m_State == BkDrawLetter.State.Drawable;
    }

    /// <summary>Writes a digit freehand on a chest, or a plain stroke on a machine, and lifts the pen.</summary>
    public void Write(BkTrayBase slot, int digit, bool mirrored = false, Action? betweenStrokes = null)
    {
        if (slot is BkTransfo2 machine)
        {
            game.Drag(machine.GetPos() + new Vector3(0, 0.4f, 0), machine.GetPos() - new Vector3(0, 0.5f, 0));
            return;
        }
        var chest = (BkTrayChest)slot;
        var size = new Vector2(mirrored ? -0.9f : 0.9f, 0.9f) * chest.ExternSide;
        foreach (var (i, stroke) in NbDrawLetterBk.GetLetter(digit, spacing: 0.02f).m_LStroke.Index())
        {
            if (i > 0)
                betweenStrokes?.Invoke();
            Draw(stroke.m_LPntSpline.Select(point => chest.trayObject.Position + new Vector3(point * size, 0)));
        }
    }

    /// <summary>Writes, and waits until it has been read and shown.</summary>
    public void Answer(BkTrayBase slot, int digit, bool mirrored = false)
    {
        Write(slot, digit, mirrored);
        game.Run(3.7);
    }

    /// <summary>Does whatever the board asks for, until the basket closes.</summary>
    public void Solve()
    {
        game.Run(2.2);
        for (var steps = 0; Basket.IsAsking; steps++)
        {
            Assert.True(steps < 200, "The board cannot be finished.");
            TakeStep();
        }
        game.RunUntil(static () => !Basket.m_IsOpen);
    }

    /// <summary>Does the next thing that the board asks for.</summary>
    public void TakeStep()
    {
        if (Basket.IsTracing)
            Trace();
        else if (Basket.GetVisuMode() == BkBasket.VisuMode.ShowElt)
            MoveItems();
        else
        {
            var slot = Basket.m_LTrayOrderForWriting[Basket.m_CurrentOrderForWritting];
            Answer(slot, (slot as BkTrayChest)?.m_GoalValue ?? 1);
        }
    }

    public void WaitUntilClosed() => game.RunUntil(static () => !Basket.IsOpenOrAskedToOpen() && !Basket.m_IsClosing, atMost: 15);

    void MoveItems()
    {
        for (var column = 0; column < Trays.m_NbColumn; column++)
            if (TryColumn(column))
                return;
        game.Run(0.3);
    }

    bool TryColumn(int column)
    {
        var machine = Basket.GetLevel().m_TransfoMgr.GetTransfoSup(column);
        var loose = Loose(column).Count();
        if (machine is { m_IsOn: true } && Basket.CurrentIsAddition() && Trays.CountNbInColumn(column) + machine.m_LItem.Count >= 10)
        {
            Gather(column);
            Drop(machine.GetPos());
        }
        else if (machine is { m_IsOn: true } && Trays.CountNbInColumn(column) < 0)
        {
            // Over the zeros to the first column that has something to lend.
            var lender = Enumerable.Range(column + 1, Trays.m_NbColumn - column - 1).First(static higher => Loose(higher).Any());
            Gather(lender, 1);
            Drop(Machine(lender - 1).GetPos());
        }
        else if (loose > 0 && Loose(column, sign: -1).FirstOrDefault() is { } price)
        {
            Gather(column);
            Move(price.GetPos());
            Drop(Trays[column, 0].trayObject.Position);
        }
        else if (loose > 0 && Trays.GetChest(column).CanPutItemInside())
        {
            Gather(column);
            Drop(Trays.GetChest(column).trayObject.Position);
        }
        else
            return false;
        return true;
    }

    void Draw(IEnumerable<Vector3> way)
    {
        foreach (var place in way)
            game.Press(place);
        game.Release();
    }
}
